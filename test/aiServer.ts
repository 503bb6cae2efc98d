import { afterAll, beforeAll } from "vitest";
import { startAiService } from "../server/testing/testAiService.ts";
import { openTestBackend } from "../server/testing/testBackend.ts";
import { address, app } from "./phone.ts";

/** For all tests of a file, the app has a server whose models work at a service. */
export function serveAi(): void {
	let backend: Awaited<ReturnType<typeof openTestBackend>> | undefined;
	let service: Awaited<ReturnType<typeof startAiService>> | undefined;

	beforeAll(async () => {
		service = await startAiService();
		backend = await openTestBackend(address, { aiService: service.settings });
		app.backend = backend;
	});

	afterAll(async () => {
		await backend?.close();
		await service?.stop();
	});
}
