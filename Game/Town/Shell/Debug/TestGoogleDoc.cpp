/*
 * Posts a text as a form field to the address in url and logs the answer or the error, waiting for
 * the transfer without blocking the game.
 */
#include "Game/Town/Shell/Debug/TestGoogleDoc.h"

#include "Engine/Types/Types.h"
#include "Engine/Web/Web.h"

Routine TestGoogleDoc::PostToGoogleSheets(std::string text)
{
    // An empty address ends here too, before anything is sent.
    if (!url.starts_with("https://")) {
        Log::Error("Error: \"" + url + "\" is no address to send a text to.");
        co_return;
    }
    // Escaping keeps a text such as "a&b" in one field, as a bare & would begin another.
    const auto transfer = Engine::Web::Send({.address = url,
        .method = "POST",
        .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
        .body = "text=" + Engine::Web::Escape(text)});
    co_await transfer;
    const Engine::Web::Response& answer = transfer->Answer();
    if (answer.HasSucceeded())
        Log::Info("Success: " + answer.body);
    else
        Log::Error("Error: " + answer.error);
}

void DescribeTestGoogleDoc(Engine::Types& types)
{
    types.Add<TestGoogleDoc>("TestGoogleDoc")
        .Base<Component>()
        .Field("url", &TestGoogleDoc::url)
        .Field("addTest", &TestGoogleDoc::addTest);
}
