@echo off
rem Starts a server for friends. Its database friends.sqlite3, with copies and a log, lies beside the saved game.
set "data=%LOCALAPPDATA%\Ostrel"
if not exist "%data%" mkdir "%data%"
"%~dp0game\Ostrel.Server.exe" --address 0.0.0.0 --http 7000 --services 7001 --relay 7002 --database "%data%\friends.sqlite3" %*
pause
