/*
 * Drives a Toolbox without rendering anything, on trials whose keep and drop do nothing. One test
 * hands keep a payment and records how the work beside the editing settles it. The other puts a
 * paid job into the shared jobWorks and awaitedJobs, answers the question through the top layer,
 * and takes the job out again at the end.
 */
import { expect, test } from "vitest";
import { awaitedJobs } from "../../jobs/awaitedJobs.ts";
import { jobWorks } from "../../jobs/followJobs.ts";
import type { JobWork } from "../../jobs/jobWork.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import type { PanelTool } from "./tool.ts";
import { Toolbox } from "./toolbox.ts";

const tool: PanelTool<unknown> = {
	name: "eraser",
	icon: "inpaint",
	Panel: () => null,
};

const boxOf = () =>
	new Toolbox<unknown>({}, () => ({
		isChanged: new ValueNotifier(false),
		keep: async () => {},
		drop: async () => {},
	}));

test.each([
	["is done", async () => true, "kept"],
	["has led to nothing", async () => false, "given back"],
	["fails", () => Promise.reject(new Error("No memory")), "given back"],
])(
	"what was paid for work beside the editing that %s is %s",
	async (_, work, end) => {
		const ended: string[] = [];
		const toolbox = boxOf();
		toolbox.toggle(tool);
		// Set after toggle, as a panel would do. keep closes the tool first and then calls this;
		// false and a rejection both lead to giveBack.
		toolbox.whenKept = work;
		toolbox.keep({
			kept: () => ended.push("kept"),
			giveBack: () => ended.push("given back"),
		});
		await expect.poll(() => ended).toEqual([end]);
		expect(toolbox.open.value).toBeUndefined();
	},
);

test("nobody stops what is paid by now without being asked", async () => {
	const work = { purpose: "job", title: "Colorize", isSpent: true };
	jobWorks.value = [work as JobWork];
	awaitedJobs.add("job");
	const toolbox = boxOf();
	toolbox.toggle(tool);
	for (const answer of [false, true]) {
		const cancelled = toolbox.cancel();
		expect(toolbox.open.value).toBe(tool);
		layers.top?.close(answer);
		await cancelled;
		expect(toolbox.open.value).toBe(answer ? undefined : tool);
	}
	// With nothing spent, no question comes up: cancel drops the tool before its first await, so
	// the check can follow at once.
	work.isSpent = false;
	toolbox.toggle(tool);
	void toolbox.cancel();
	expect(toolbox.open.value).toBeUndefined();
	awaitedJobs.delete("job");
	jobWorks.value = [];
});
