#include "App/Launcher.h"
#include "Engine/Application/Application.h"

int main(int count, char** arguments)
{
    Engine::Application::EndProcess(Launch({arguments + 1, arguments + count}));
}
