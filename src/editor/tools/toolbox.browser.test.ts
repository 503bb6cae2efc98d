import { expect, test } from "vitest";
import { ValueNotifier } from "../../platform/notifier.ts";
import type { PanelTool } from "./tool.ts";
import { Toolbox } from "./toolbox.ts";

const tool: PanelTool<unknown> = {
	name: "eraser",
	icon: "inpaint",
	Panel: () => null,
};

test.each([
	["is done", async () => true, "kept"],
	["has led to nothing", async () => false, "given back"],
	["fails", () => Promise.reject(new Error("No memory")), "given back"],
])(
	"what was paid for work beside the editing that %s is %s",
	async (_, work, end) => {
		const ended: string[] = [];
		const toolbox = new Toolbox<unknown>({}, () => ({
			isChanged: new ValueNotifier(false),
			keep: async () => {},
			drop: async () => {},
		}));
		toolbox.toggle(tool);
		toolbox.whenKept = work;
		toolbox.keep({
			kept: () => ended.push("kept"),
			giveBack: () => ended.push("given back"),
		});
		await expect.poll(() => ended).toEqual([end]);
		expect(toolbox.open.value).toBeUndefined();
	},
);
