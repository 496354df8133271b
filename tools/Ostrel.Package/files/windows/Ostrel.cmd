@echo off
rem Starts the game. What it logs is kept in game.log beside the saved game.
set "data=%LOCALAPPDATA%\Ostrel"
if not exist "%data%" mkdir "%data%"
if exist "%data%\game.log" move /y "%data%\game.log" "%data%\game-1.log" >nul
rem A game that still runs holds the log. This one then says so, and needs none.
start "" /b "%~dp0game\Ostrel.exe" %* >"%data%\game.log" 2>&1 || start "" "%~dp0game\Ostrel.exe" %*
