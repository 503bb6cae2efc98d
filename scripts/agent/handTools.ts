import { statSync } from "node:fs";
import { join } from "node:path";
import { errors, type Locator } from "playwright";
import { z } from "zod";
import { ToolTable, tool } from "../../src/agent/toolTable.ts";
import { film } from "../../test/film.ts";
import type { AgentPhone } from "./agentPhone.ts";

const control = z
	.string()
	.min(1)
	.describe("Its name, or its mark in find_controls, such as e12");
const point = z
	.tuple([z.number().min(0).max(389), z.number().min(0).max(843)])
	.describe("x and y on the screen, which is 390 wide and 844 high");
const inFolder = z
	.string()
	.refine((name) => !/(^|[\\/])\.\.([\\/]|$)|^[\\/]/.test(name), {
		error: "must name a file in the folder for media, or in one below it",
	});

/** What a person does with a phone in the hand. */
export const handTools = (phone: AgentPhone) =>
	new ToolTable({
		take_screenshot: tool({
			description: "A picture of the phone's screen.",
			input: z.object({}),
			async run() {
				const picture = await phone.page.screenshot();
				return { text: "The screen", picture: picture.toString("base64") };
			},
		}),

		find_controls: tool({
			description:
				"All that can be read and tapped on the screen, by role and name, each with its mark [ref=…].",
			input: z.object({}),
			run: async () => ({ text: await phone.screen() }),
		}),

		tap: tool({
			description:
				"Taps a control, or a point of the screen. Answers when the app has done what that asked for, with all that the user has seen of it.",
			input: z.object({ control: control.optional(), at: point.optional() }),
			async run({ control, at }) {
				if (control !== undefined) {
					const found = await phone.find(control);
					return {
						text: await phone.act(`Tapped ${control}.`, () =>
							reach(control, found, () => found.tap()),
						),
					};
				}
				if (!at) throw new Error('Say what to tap: its "control", or "at".');
				return {
					text: await phone.act(`Tapped at ${at.join(", ")}.`, () =>
						phone.page.touchscreen.tap(...at),
					),
				};
			},
		}),

		drag: tool({
			description:
				"Draws a finger from one point to another: to scroll, to move the timeline, to move what is on the picture.",
			input: z.object({
				from: point,
				to: point,
				hold_seconds: z.number().min(0).max(5).default(0),
			}),
			run: async ({ from, to, hold_seconds }) => ({
				text: await phone.act("Dragged.", () =>
					phone.fingers.dragAfter(hold_seconds * 1000, [[from, to]]),
				),
			}),
		}),

		fill_in: tool({
			description:
				"Puts a text into a field in place of what stands there, or a number into a slider.",
			input: z.object({ control, text: z.string() }),
			async run({ control, text }) {
				const field = await phone.find(control);
				return {
					text: await phone.act(`Filled in ${control}.`, () =>
						reach(control, field, () => field.fill(text)),
					),
				};
			},
		}),

		press_key: tool({
			description:
				"Presses a key of a keyboard, such as ArrowRight, which moves a film on by one picture.",
			input: z.object({
				key: z.string(),
				times: z.int().min(1).max(500).default(1),
			}),
			run: async ({ key, times }) => ({
				text: await phone.act(`Pressed ${key}.`, async () => {
					for (let time = 0; time < times; time++)
						await phone.page.keyboard.press(key);
				}),
			}),
		}),

		go_back: tool({
			description: "What the phone's back gesture does.",
			input: z.object({}),
			run: async () => ({
				text: await phone.act("Went back.", () => phone.goBack()),
			}),
		}),

		wait_for: tool({
			description:
				'Waits until a text or a control with this name is on the screen, or with "gone" until it no longer is.',
			input: z.object({
				text: z.string(),
				gone: z.boolean().default(false),
				seconds: z.number().min(0).max(50).default(50),
			}),
			async run({ text, gone, seconds }) {
				const end = Date.now() + seconds * 1000;
				while ((await phone.screen()).includes(text) === gone) {
					if (Date.now() > end)
						throw new Error(
							`"${text}" is ${gone ? "still" : "not"} on the screen after ${seconds} seconds. Call again to go on waiting, or take_screenshot to see what is there.`,
						);
					await phone.page.waitForTimeout(200);
				}
				return {
					text: await phone.act(
						`"${text}" is ${gone ? "gone" : "there"}.`,
						async () => {},
					),
				};
			},
		}),

		supply_test_media: tool({
			description: `Chooses what the app gets when it next asks for films, photos or sounds: names of files in ${phone.files}. Without names it is a film of three seconds.`,
			input: z.object({ files: z.array(inFolder).default([]) }),
			run({ files }) {
				const paths = files.map((name) => join(phone.files, name));
				const missing = paths.find(
					(path) => !statSync(path, { throwIfNoEntry: false })?.isFile(),
				);
				if (missing) throw new Error(`There is no file ${missing}.`);
				phone.media = paths.length ? paths : [film];
				return { text: `The app will get ${phone.media.join(", ")}` };
			},
		}),
	});

/** Says why a finger can't do something, in words that help. */
async function reach(
	name: string,
	found: Locator,
	action: () => Promise<void>,
): Promise<void> {
	if (!(await found.count()))
		throw new Error(`${name} is gone. find_controls tells what is there.`);
	try {
		await action();
	} catch (error) {
		if (!(error instanceof errors.TimeoutError))
			throw new Error(`${name} does not take that: ${reasonOf(error)}`);
		if (await found.isDisabled({ timeout: 500 }).catch(() => false))
			throw new Error(`${name} can't be used now: it is switched off.`);
		throw new Error(
			`${name} can't be reached: something lies over it, or it moves. take_screenshot shows it.`,
		);
	}
}

/** What Playwright says of an error, without its calls. */
const reasonOf = (error: unknown) =>
	String(error)
		.split("\n", 1)[0]
		?.replace(/^(\w*Error: |[\w.]+: )+/, "");
