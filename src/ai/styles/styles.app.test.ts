/*
 * Drives the app on a test phone through its styles: trying them on a film, editing the result,
 * ordering one from a model and browsing the kinds. The tests go by what is on the screen, so a
 * button's name stands for a state: "Apply" while the chosen style has no result yet, "Save" once
 * it has one. Only the second test needs an AI service and a backend, which it starts and stops
 * itself.
 */
import { expect, test } from "vitest";
import { startAiService } from "../../../server/testing/testAiService.ts";
import { openTestBackend } from "../../../server/testing/testBackend.ts";
import { film } from "../../../test/film.ts";
import {
	address,
	app,
	page,
	phone,
	pick,
	seeProjects,
	tap,
	tapInBar,
} from "../../../test/phone.ts";

const undo = () => page.getByRole("button", { name: "Undo" }).last();
/** Of what shows the film, width by height. */
async function frameShape(): Promise<number> {
	// An element that isn't visible has no box; 0 then lets the poll go on instead of failing with
	// an error.
	const frame = page.locator("[style*='--shape']").last();
	const box = await frame.boundingBox();
	return box ? box.width / box.height : 0;
}

/**
 * Finds projects by the length on their buttons, as the test film lasts three seconds.
 */
const projects = () => page.getByRole("button", { name: /00:03/ });

test("a tap on a style leads to a film in it, to the editor with a way back, and is found again from other styles", async () => {
	await page.goto(address);
	await pick("Pencil", film);
	await tap("Apply");
	await tapInBar("Edit");
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	// The style is a single step, so one undo has to use up all there is to undo.
	await expect.poll(() => undo().isEnabled()).toBe(true);
	await undo().tap();
	await expect.poll(() => undo().isEnabled()).toBe(false);

	await page.goBack();
	await page.getByRole("button", { name: "Save" }).waitFor();
	await page.goBack();
	// The film as it is edited, and the one that styles are tried on.
	await expect.poll(() => projects().count()).toBe(2);
	await projects().last().tap();
	await page.getByRole("button", { name: "Save" }).waitFor();
	const chosen = page.getByRole("button", { name: "Pencil", pressed: true });
	await chosen.waitFor();
	// One digit of precision allows a difference below 0.05, so about 1.73 to 1.83 passes for 16 /
	// 9.
	await expect.poll(frameShape).toBeCloseTo(16 / 9, 1);
	await tap("Comic");
	await page.getByRole("button", { name: "Apply" }).waitFor();
	// Comic has no result yet, but going back to Pencil has to bring its "Save" again without
	// another "Apply".
	await tap("Previous");
	await chosen.waitFor();
	await page.getByRole("button", { name: "Save" }).waitFor();
	await tap("Comic");
	await tap("Apply");
	await page.getByRole("button", { name: "Save" }).waitFor();

	await page.goBack();
	await tap("Oil");
	// With projects already there, a style tapped at home asks which of them to use.
	const selection = page.getByRole("dialog", { name: "Select Project" });
	await selection.getByRole("button", { name: /00:03/ }).tap();
	await page.getByRole("button", { name: "Apply" }).waitFor();
	await page.goBack();
	await seeProjects();
	const panel = page.getByRole("dialog", { name: "Projects" });
	// Opens the second of two projects; once it is deleted, the other has to be "1 of 1".
	await panel.getByRole("button", { name: "2 of 2" }).tap();
	await tap("Delete");
	await page.getByText("Delete this item?").waitFor();
	await tap("Delete");
	// The one that is left plays there, too.
	await panel.getByRole("button", { name: "1 of 1" }).tap();
	await panel.locator("video[controls]").waitFor();
});

test("what a model films comes also to a closed app, and only where there is one", async () => {
	const service = await startAiService();
	const backend = await openTestBackend(address, {
		aiService: service.settings,
	});
	app.backend = backend;
	// The wait begins before the page loads, as a quick answer would otherwise be missed.
	const isAsked = page.waitForResponse(/remote-config/);
	await page.goto(address);
	await isAsked;
	await pick("Pencil", film);
	// Home has the same styles.
	await page.getByRole("button", { name: "Apply" }).waitFor();
	await tap("Snow");
	await tapInBar("Apply");
	await page.getByText("You can close the app in the meantime").waitFor();
	// It can't be ordered a second time, but in another style.
	const apply = (disabled: boolean) =>
		page.getByRole("button", { name: /^Apply/, disabled }).waitFor();
	await apply(true);
	await tap("Pencil");
	await apply(false);
	await page.close();

	// A page of the same phone shares its storage with the closed one, so it can learn of the
	// order made there.
	const next = await phone.newPage();
	await next.goto(address);
	await next.getByText("Your request is done!").waitFor();
	await next.getByRole("button", { name: "Show Project" }).tap();
	await next.getByRole("button", { name: "Save" }).waitFor();
	await next.getByRole("button", { name: "Snow", pressed: true }).waitFor();
	await backend.close();
	await service.stop();
	// Later tests would otherwise be given a backend that is already closed.
	app.backend = undefined;
});

test("a kind of styles has a page of its own, which leads to the other kinds", async () => {
	await page.goto(address);
	const see = (name: string) =>
		page.getByRole("region", { name }).getByText("See all").tap();
	await see("Styles");
	await see("Painted");
	await page.getByRole("tab", { name: "Painted", selected: true }).waitFor();
	// Pop art is picked only after this tap, so its tile has to come from the section of the new
	// tab.
	await page.getByRole("tab", { name: "Printed" }).tap();
	await pick("Pop art", film);
	await page.getByRole("button", { name: "Apply" }).waitFor();
});
