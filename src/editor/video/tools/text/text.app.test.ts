import { execFileSync } from "node:child_process";
import { fileURLToPath } from "node:url";
import { beforeEach, expect, test } from "vitest";
import { editFilm, page, tap, tapInBar } from "../../../../../test/phone.ts";
import { fingersOn } from "../../../../../test/touch.ts";

beforeEach(async () => {
	await editFilm();
	await tapInBar("Text");
});

const field = () => page.getByPlaceholder("Type your text");
/** The words on the timeline's blocks. */
const texts = () =>
	page
		.getByRole("region", { name: "Timeline" })
		.locator("span[dir=auto]")
		.allTextContents();

test("words are added in a style and a font, changed alone, and can be dropped", async () => {
	await tapInBar("Add Text");
	await field().fill("Summer {in} \\Lisbon");
	await tap("Bubble");
	await page.getByRole("tab", { name: "Handwritten" }).tap();
	await tap("Caveat");
	await tap("Apply");
	await expect.poll(texts).toEqual(["Summer {in} \\Lisbon"]);

	// The second one is left as if it had never been there.
	await tapInBar("Back");
	await tapInBar("Add Text");
	await field().fill("Never mind");
	await expect.poll(texts).toHaveLength(2);
	await tap("Cancel");
	await expect.poll(texts).toEqual(["Summer {in} \\Lisbon"]);

	await tapInBar("Add Text");
	await field().fill("Second");
	await tap("Apply");
	await tapInBar("Edit");
	await expect.poll(() => field().inputValue()).toBe("Second");
	await field().fill("Another");
	await tap("Apply");
	await expect.poll(texts).toEqual(["Summer {in} \\Lisbon", "Another"]);
	await tap("Undo");
	await expect.poll(texts).toEqual(["Summer {in} \\Lisbon", "Second"]);

	// Without words, nothing stays that nobody could see.
	await tapInBar("Edit");
	await field().fill(" ");
	await tap("Apply");
	await expect.poll(texts).toEqual(["Summer {in} \\Lisbon"]);
	await tapInBar("Add Text");
	await field().waitFor();
	await tap("Apply");
	await expect.poll(() => field().count()).toBe(0);
	expect(await texts()).toEqual(["Summer {in} \\Lisbon"]);
});

test("words that are being written stay when another text is touched", async () => {
	const fingers = await fingersOn(page);
	const middleOf = async (text: string) => {
		const box = await page
			.getByLabel(text, { exact: true })
			.last()
			.boundingBox();
		if (!box) throw new Error(`${text} can't be seen`);
		return [box.x + box.width / 2, box.y + box.height / 2] as const;
	};
	const selected = page.locator("[data-item][data-selected] span[dir=auto]");
	await tapInBar("Add Text");
	await field().fill("First");
	await tap("Apply");
	const [x, y] = await middleOf("First");
	await fingers.drag([
		[x, y],
		[x, y - 70],
	]);
	await tapInBar("Back");
	await tapInBar("Add Text");
	await field().fill("Second");
	await expect.poll(texts).toEqual(["First", "Second"]);
	// Beside both, it takes nothing away.
	await fingers.tap(x - 170, y);
	await fingers.tap(x - 170, y);
	await expect.poll(() => selected.textContent()).toBe("Second");

	await expect
		.poll(async () => {
			if (await field().count())
				await fingers.tap(...(await middleOf("First")));
			return selected.textContent();
		})
		.toBe("First");
	expect(await field().count()).toBe(0);
	expect(await texts()).toEqual(["First", "Second"]);
});

test("a text that is deleted on the picture closes its tool, and one that is being written outlives a closed page", async () => {
	await tapInBar("Add Text");
	await field().fill("Gone");
	await expect.poll(texts).toEqual(["Gone"]);
	await page.locator("[data-handle=delete]").tap();
	await expect.poll(() => field().count()).toBe(0);
	expect(await texts()).toEqual([]);
	expect(await page.getByRole("button", { name: "Undo" }).isEnabled()).toBe(
		false,
	);

	await tapInBar("Add Text");
	await field().fill("Stays");
	await tap("Apply");
	await expect.poll(texts).toEqual(["Stays"]);

	// One that is being written outlives a closed page.
	await tapInBar("Back");
	await tapInBar("Add Text");
	await field().fill("Almost done");
	await expect.poll(texts).toEqual(["Stays", "Almost done"]);
	await page.reload();
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	await expect.poll(texts).toEqual(["Stays", "Almost done"]);
	await tap("Undo");
	await expect.poll(texts).toEqual(["Stays"]);
});

test.each([
	["", ""],
	[" that was turned upright", ",transpose=2"],
])(
	"words begin beside a face in the middle of a picture%s",
	async (_, turn) => {
		const portrait = fileURLToPath(
			new URL(
				"../../../../../engine/models/fixtures/astronaut.jpg",
				import.meta.url,
			),
		);
		const closer = `-vf crop=300:240:100:0${turn} -c:v png -f image2pipe -`;
		const buffer = execFileSync(
			"ffmpeg",
			["-v", "error", "-i", portrait, ...closer.split(" ")],
			{ maxBuffer: 2 ** 24 },
		);
		await tap("Back: Home");
		await page.getByRole("button", { name: /^start editing/i }).waitFor();
		await editFilm({ name: "face.png", mimeType: "image/png", buffer });
		if (turn) {
			await tapInBar("Edit");
			await tapInBar("Rotate");
			await tap("Rotate");
			await tap("Apply");
			await tapInBar("Back");
		}
		await tapInBar("Text");
		await tapInBar("Add Text");
		const picture = await page.locator("[data-canvas]").first().boundingBox();
		const { y = 0, height = 0 } = picture ?? {};
		const upperEdge = async () => {
			const handle = await page.locator("[data-handle=delete]").boundingBox();
			return handle && (handle.y + handle.height / 2 - y) / height;
		};
		await expect.poll(upperEdge).toBeGreaterThan(0.48);
	},
);
