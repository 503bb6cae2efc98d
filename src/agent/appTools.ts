import { z } from "zod";
import { getRemoteConfigString } from "../backend/remoteConfig/remoteConfig.ts";
import { readSteps } from "../editor/photo/session/editSteps.ts";
import { storedJobs } from "../jobs/storedJobs.ts";
import { showFeedbackDialog } from "../people/feedback.tsx";
import { openLocalFile } from "../platform/files/localFiles.ts";
import { agentMode } from "../platform/log/agentMode.ts";
import { parseLogEntries } from "../platform/log/logEntries.ts";
import { debugLogFilePath, flushLogFile } from "../platform/log/logFile.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { appPages, pageFromRouteName } from "../ui/routes/appPage.ts";
import { hasRoute, navigateToRoute } from "../ui/routes/routes.tsx";
import { capturedErrors } from "./capturedErrors.ts";
import { enableAgentMode } from "./enableAgentMode.ts";
import { beginToWatch, whatHappened } from "./happenings.ts";
import { ToolTable, tool } from "./toolTable.ts";

const nothing = z.object({});
const atMost = (most: number) => z.int().min(1).max(most);

/** What can be asked of the app from within. */
export const appTools = new ToolTable({
	read_logs: tool({
		description:
			"The newest entries of the app's log, the newest first, each with the lines of its error and where that came from.",
		input: z.object({ limit: atMost(1000).default(50) }),
		async run({ limit }) {
			await flushLogFile();
			const file = await openLocalFile(debugLogFilePath()).catch(
				() => undefined,
			);
			const all = parseLogEntries((await file?.text()) ?? "");
			const entries = all.slice(0, limit);
			return {
				text: `Returned ${entries.length} of ${all.length} log entries (newest first)`,
				data: { total: all.length, entries },
			};
		},
	}),

	get_prompter_history: tool({
		description: "The latest short messages that the user has seen.",
		input: z.object({ count: atMost(50).default(20) }),
		run({ count }) {
			const events = agentMode.toasts.slice(-count);
			const total = agentMode.toasts.length;
			return {
				text: `Returned ${events.length} of ${total} recorded prompter events (newest last)`,
				data: { total, events },
			};
		},
	}),

	show_feedback_dialog: tool({
		description: "Opens the dialog in which people write to the makers.",
		input: nothing,
		run() {
			void showFeedbackDialog();
			return {
				text: "Feedback dialog shown",
				data: { status: "dialog_opened" },
			};
		},
	}),

	get_stack_info: tool({
		description:
			"The steps of the open photo by their numbers; the one that is shown stands in brackets.",
		input: nothing,
		async run() {
			const args = layers.open.findLast(
				({ options }) => options.name === "/page_editor_init",
			)?.options.saved?.args;
			if (typeof args?.projectFolder !== "string" || args.isVideo !== false)
				return { text: "No photo is open", data: { stackString: "" } };
			const { steps, current } = await readSteps(args.projectFolder);
			const numbers = steps.map(({ number }) =>
				number === current ? `[${number}] ` : `${number} `,
			);
			const stackString = `${numbers.join("")}\n`;
			return { text: stackString, data: { stackString } };
		},
	}),

	get_recent_events: tool({
		description:
			"What the app has done lately: warnings and errors, messages, opened and closed pages, statistics. The newest comes last.",
		input: z.object({
			stream: z.enum(["logs", "analytics", "prompter", "routes"]).optional(),
		}),
		run({ stream }) {
			const events = agentMode.events.filter(
				(event) => !stream || event.stream === stream,
			);
			return { text: `${events.length} events`, data: { events } };
		},
	}),

	get_uncaught_errors: tool({
		description: "The latest errors that nothing in the app has caught.",
		input: nothing,
		run: () => ({
			text: `${capturedErrors.length} uncaught errors`,
			data: { errors: capturedErrors },
		}),
	}),

	open_page: tool({
		// The app names its screens only when it starts.
		get description() {
			return `Opens a page over the current one. Pages: ${appPages.filter(hasRoute).join(", ")}. A saved project opens with page_editor_init and { projectFolder, isVideo }.`;
		},
		input: z.object({
			page: z.string(),
			arguments: z.record(z.string(), z.unknown()).default({}),
		}),
		async run({ page: name, arguments: args }) {
			const page = pageFromRouteName(name);
			if (!page) throw new Error(`No page is called "${name}".`);
			if (!hasRoute(page))
				throw new Error(`The app has no screen for ${page}.`);
			beginToWatch();
			const before = layers.top;
			let isClosed = false;
			const closed = navigateToRoute(page, args).then(() => {
				isClosed = true;
			});
			while (layers.top === before && !isClosed)
				await Promise.race([
					closed,
					new Promise((done) => setTimeout(done, 20)),
				]);
			// Only then it shows whether its arguments fit.
			const told = await whatHappened();
			if (isClosed || told.some((line) => line.startsWith("An error was")))
				throw new Error(
					[
						`${page} did not open as it should: its arguments may not fit.`,
						...told,
					].join("\n"),
				);
			return { text: [`${page} is open`, ...told].join("\n") };
		},
	}),

	enable_agent_mode: tool({
		description:
			"Has the app note what it does for the other tools, and take nothing from its server's switches. It is on from the start here.",
		input: nothing,
		run() {
			enableAgentMode();
			return { text: "Agent mode is on" };
		},
	}),

	get_ai_jobs: tool({
		description:
			"What the server works out for the user, and all that it can do. With `wait`, it answers when nothing is being sent or worked on any more, or after half a minute.",
		input: z.object({ wait: z.boolean().default(false) }),
		async run({ wait }) {
			const isWorking = () =>
				storedJobs.value.some(({ state }) => /sending|working/.test(state));
			const end = performance.now() + 30_000;
			while (wait && isWorking() && performance.now() < end)
				await new Promise((done) => setTimeout(done, 100));
			// What lets one cancel a job is nobody else's.
			const jobs = storedJobs.value.map(({ cancelKey: _, ...job }) => job);
			return {
				text: isWorking()
					? `${jobs.length} jobs, still at work`
					: `${jobs.length} jobs, none at work`,
				data: {
					jobs,
					offered: getRemoteConfigString("offered_jobs", "")
						.split(" ")
						.filter(Boolean),
				},
			};
		},
	}),
});
