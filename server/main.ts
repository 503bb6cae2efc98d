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
})
	.on("error", (error: NodeJS.ErrnoException) => {
		// Not just any other port: the browser keeps people's projects by address.
		if (error.code !== "EADDRINUSE") throw error;
		console.error(
			`Port ${port} is in use. Choose another: PORT=8081 npm start`,
		);
		process.exit(1);
	})
	.listen(port, "127.0.0.1", () => {
		console.log(`Klipora is ready at http://localhost:${port}`);
	});
