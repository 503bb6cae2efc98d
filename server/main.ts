import { createServer } from "node:http";
import { fileURLToPath } from "node:url";
import { answerRequest } from "./answerRequest.ts";
import { serveApp } from "./serveApp.ts";

const port = Number(process.env.PORT ?? 8080);
const app = fileURLToPath(new URL("../app/", import.meta.url));

createServer(async (request, response) => {
	try {
		if (!(await answerRequest(request, response)))
			serveApp(app, request, response);
	} catch (error) {
		console.error(error);
		if (!response.headersSent) response.writeHead(500);
		response.end();
	}
}).listen(port, "127.0.0.1", () => {
	console.log(`Klipora is ready at http://localhost:${port}`);
});
