/*
 * Sends handleRemoteUiAction what a screen might send and looks at both ends where it can come
 * out: calls to window.open and the analytics events that agent mode keeps. Both lists live as
 * long as the file, so they are emptied before each test.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { agentMode } from "../../platform/log/agentMode.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { handleRemoteUiAction } from "./handleRemoteUiAction.ts";

const opened = vi.spyOn(window, "open").mockReturnValue(null);

beforeAll(() => {
	agentMode.active = true;
});

beforeEach(() => {
	opened.mockClear();
	agentMode.events.length = 0;
});

test.each([
	["https://example.com/a?b", ["https://example.com/a?b"]],
	["mailto:a@example.com", []],
	["javascript:alert(1)", []],
	["httpfoo:alert(1)", []],
	["//example.com", []],
	["assets/a.png", []],
	[["https://example.com"], []],
	[undefined, []],
])("openUrl of %s opens %j", (url, addresses) => {
	handleRemoteUiAction("openUrl", { url });
	expect(opened.mock.calls.map(([address]) => address)).toEqual(addresses);
	expect(layers.open).toEqual([]);
});

const counted = () =>
	agentMode.events
		.filter(({ stream }) => stream === "analytics")
		.map(({ stream, ...event }) => event);

// Well formed means three parts and a known last word, in small letters; nd_notif_show is that,
// too, but is turned away by its name.
test.each([
	["wt_intro_tap", true],
	["wt_intro_tapped", false],
	["Wt_intro_tap", false],
	["wt_intro", false],
	["wt_intro_tap_x", false],
	["nd_notif_show", false],
	["wt_a-b_tap", false],
])("%s is counted: %s", (name, isCounted) => {
	// Of these only step is left: tier and feat are the app's own to tell, ok and list are neither
	// text nor number.
	const data = { name, step: 2, tier: "pro", feat: "x", ok: true, list: [1] };
	handleRemoteUiAction("log", data);
	expect(counted()).toEqual(isCounted ? [{ name, step: 2 }] : []);
});

test("pages are counted, and unknown events do nothing", () => {
	handleRemoteUiAction("pageShow", { index: 2.7 });
	handleRemoteUiAction("pageShow", {});
	handleRemoteUiAction("deleteEverything", { url: "https://example.com" });
	handleRemoteUiAction("permission", { kind: "camera" });
	expect(counted()).toEqual([
		{ name: "wt_page_show", index: 2 },
		{ name: "wt_page_show", index: 0 },
	]);
	expect(opened).not.toHaveBeenCalled();
});
