import { knowTour } from "../../test/knownApp.mjs";

export const picturesPerSecond = 25;

const ease = (share) => share * share * (3 - 2 * share);
const between = (from, to, share) => from + (to - from) * share;

/**
 * The app on a phone, filmed picture by picture: however long the app takes for one, the
 * film runs evenly. What a story does with it becomes `frames`, each of which says what of
 * which pictures of the screen is seen, and where the finger is.
 */
export class Stage {
	/** How high the film is for its width. */
	shape = 3 / 4;
	/** What the screen has looked like. */
	pictures = [];
	frames = [];
	/** The part of the screen that is seen: its upper left corner and its width. */
	#view = { x: 0, y: 150, width: 390 };
	/** The part of the photo that it is about. */
	#aim;
	/** Where the view is on its way to. */
	#way;
	/** Controls that lie over the lower edge, so that they are seen beside the picture. */
	#controls = { shown: 0 };
	#finger = { x: 0, y: 0, shown: 0, pressed: 0 };

	/** Opens the app on a phone whose screen shows no words, so that everybody understands the film. */
	static async open(browser, address) {
		const phone = await browser.newContext({
			viewport: { width: 390, height: 844 },
			deviceScaleFactor: 2,
			hasTouch: true,
			isMobile: true,
			reducedMotion: "reduce",
			serviceWorkers: "block",
			bypassCSP: true,
		});
		await knowTour(phone);
		// What is saved would ask a window that nobody sees.
		await phone.addInitScript("delete window.showSaveFilePicker");
		await knowTour(phone);
		const stage = new Stage();
		stage.page = await phone.newPage();
		stage.browser = await phone.newCDPSession(stage.page);
		await stage.page.goto(address);
		await stage.page.addStyleTag({
			content: `#root * { -webkit-text-fill-color: transparent !important }
				[data-picture] [class*=_jobs_] { opacity: 0 }`,
		});
		return stage;
	}

	async openPhoto(file) {
		const chooser = this.page.waitForEvent("filechooser");
		await this.page
			.getByRole("button", { name: /^edit photo/i })
			.last()
			.tap();
		await (await chooser).setFiles(file);
		await this.page.locator("[data-canvas] canvas").waitFor();
	}

	async openFilm(file) {
		const chooser = this.page.waitForEvent("filechooser");
		await this.page
			.getByRole("button", { name: /^start editing/i })
			.last()
			.tap();
		await (await chooser).setFiles(file);
		await this.page.locator("[data-canvas] canvas").waitFor();
		// Frames around what is chosen are no part of the film.
		await this.page.addStyleTag({
			content: `[data-canvas] [class*=selection],
				[data-timeline] [class*=_add_] { opacity: 0 }`,
		});
		await this.settle();
	}

	/** The film runs from its start, picture by picture, with its timeline below. */
	async play(seconds) {
		const timeline = this.page.getByRole("region", { name: "Timeline" });
		const { y } = await timeline.boundingBox();
		this.#controls = { x: 13, y: y + 28, width: 364, height: 58, shown: 0 };
		const step = 2;
		const count = Math.round((seconds * picturesPerSecond) / step) - 1;
		for (let at = 0; at <= count; at++) {
			if (at) await this.page.keyboard.press("ArrowRight");
			await this.page.waitForTimeout(120);
			await this.shoot();
			const left = Math.min(at, count - at);
			await this.#during(step / picturesPerSecond, () => {
				this.#controls.shown = Math.min(1, left / 3);
			});
		}
		this.#controls.shown = 0;
		for (let at = 0; at < count; at++)
			await this.page.keyboard.press("ArrowLeft");
		await this.page.waitForTimeout(300);
		await this.shoot();
	}

	/** Shows all of the film, and nothing that is chosen there. */
	async letGo() {
		const back = this.page.getByRole("button", { name: "Back" });
		while ((await back.count()) > 1) {
			await back.last().tap();
			await this.page.waitForTimeout(700);
		}
	}

	/** Puts other media into the chosen clip, which is not filmed. */
	async replaceFilm(file) {
		if (await this.button("Cancel").isVisible())
			await this.button("Cancel").tap();
		const chooser = this.page.waitForEvent("filechooser");
		await this.open("Replace");
		await (await chooser).setFiles(file);
	}

	/** Taps buttons that are not filmed. */
	async open(...names) {
		for (const name of names) {
			await this.page.waitForTimeout(600);
			await this.button(name).tap();
		}
		// The picture makes room for a panel.
		await this.page.waitForTimeout(400);
	}

	/** The same, and waits for what comes of it. */
	async prepare(...names) {
		await this.open(...names);
		await this.settle();
	}

	/** Sets a slider before the film begins. */
	async slideTo(name, share) {
		await this.slide(name, [0.5, share], 0.4);
		await this.settle();
		this.frames = [];
		this.pictures = [];
	}

	/** Until the app has done its work, and the screen no longer changes. */
	async settle() {
		const signs = "[class*=spinner], [role=progressbar]";
		let last;
		for (let same = 0; same < 2; ) {
			await this.page.waitForTimeout(600);
			const screen = await this.#capture();
			const isWorking = await this.page.locator(signs).count();
			same = last?.equals(screen) && !isWorking ? same + 1 : 0;
			last = screen;
		}
	}

	close() {
		return this.page.context().close();
	}

	button(name) {
		const tab = this.page.getByRole("tab", { name, exact: true });
		return this.page.getByRole("button", { name, exact: true }).or(tab).last();
	}

	slider(name) {
		return this.page.getByRole("slider", { name, exact: true }).last();
	}

	/** Puts a tool's picture on a button that has nothing but words. */
	async sign(button, tool) {
		const place = await this.button(button).elementHandle();
		await this.page.evaluate(
			([place, tool]) => {
				const buttons = [...document.querySelectorAll("[inert] button")];
				const icon = buttons
					.find(({ textContent }) => textContent.trim() === tool)
					.querySelector("svg")
					.cloneNode(true);
				icon.style.cssText = "position: absolute; inset: 0; margin: auto";
				place.append(icon);
			},
			[place, tool],
		);
	}

	/** Where something lies on the screen: a control, or a point of the photo in fractions of it. */
	async placeOf(target) {
		if ("x" in target) return [target.x, target.y];
		const isPoint = Array.isArray(target);
		const area = isPoint ? this.page.locator("[data-canvas]") : target;
		const [across, down] = isPoint ? target : [0.5, 0.5];
		const { x, y, width, height } = await area.boundingBox();
		return [x + across * width, y + down * height];
	}

	/** Turns to a part of the photo, so many pixels of the screen wide. */
	async look(middle, width, seconds = 0) {
		const photo = await this.page.locator("[data-canvas]").boundingBox();
		this.#aim = { middle, share: width / photo.width };
		const length = seconds * picturesPerSecond;
		const view = await this.#aimed();
		this.#way = { from: this.#view, to: view, at: 0, length };
		if (!length) this.#view = view;
	}

	/** The part of the screen where that part of the photo is now. */
	async #aimed() {
		const { middle, share } = this.#aim;
		const photo = await this.page.locator("[data-canvas]").boundingBox();
		const width = Math.min(390, share * photo.width);
		const [x, y] = await this.placeOf(middle);
		return {
			x: Math.min(390 - width, Math.max(0, x - width / 2)),
			y: y - (width * this.shape) / 2,
			width,
		};
	}

	/** The photo has the film's own shape. */
	async lookAtAll() {
		const photo = await this.page.locator("[data-canvas]").boundingBox();
		await this.look([0.5, 0.5], photo.width);
	}

	/** Lays a row of the panel over the lower edge of the film. */
	async showControls(row) {
		const { y, height } = await row.boundingBox();
		const room = Math.max(0, 44 - height) / 2;
		this.#controls = {
			x: 13,
			y: y - room,
			width: 364,
			height: height + 2 * room,
		};
		await this.#during(0.3, (share) => {
			this.#controls.shown = ease(share);
		});
	}

	/** Takes it away again. */
	hideControls() {
		return this.#during(0.3, (share) => {
			this.#controls.shown = 1 - ease(share);
		});
	}

	/** Takes a new picture of the screen, once that is drawn. */
	async shoot() {
		await this.page.evaluate(
			() =>
				new Promise((drawn) =>
					requestAnimationFrame(() => requestAnimationFrame(drawn)),
				),
		);
		this.pictures.push(await this.#capture());
	}

	async #capture() {
		const { data } = await this.browser.send("Page.captureScreenshot", {
			format: "png",
			optimizeForSpeed: true,
		});
		return Buffer.from(data, "base64");
	}

	/** Nothing happens but what the view does. */
	rest(seconds) {
		return this.#during(seconds, () => {});
	}

	/** What the app has taken its time for fades in; the photo may have moved. */
	async change(seconds = 0.5) {
		const before = this.pictures.length - 1;
		const view = this.#view;
		await this.shoot();
		this.#way = undefined;
		this.#view = await this.#aimed();
		await this.#during(seconds, (share) => {
			this.fading = share < 1 ? { before, view, share } : undefined;
		});
	}

	/** `closes`: what lies there is gone then, with the controls that are shown. */
	async tap(target, { closes = false } = {}) {
		await this.#point(await this.placeOf(target));
		await this.#press(1);
		await this.#touch("touchStart");
		await this.#touch("touchEnd");
		await this.page.waitForTimeout(150);
		if (!closes) await this.shoot();
		await this.#press(0);
		await this.#leave();
		if (closes) await this.hideControls();
	}

	/** The finger goes down on the first place and draws on through the others. */
	async drag(targets, seconds) {
		const places = [];
		for (const target of targets) places.push(await this.placeOf(target));
		await this.#point(places[0]);
		await this.#press(1);
		await this.#touch("touchStart");
		const at = alongWay(places);
		await this.#during(seconds, async (share) => {
			[this.#finger.x, this.#finger.y] = at(ease(share));
			await this.#touch("touchMove");
			await this.shoot();
		});
		await this.page.waitForTimeout(300);
		await this.shoot();
		await this.#touch("touchEnd");
		await this.#press(0);
		await this.#leave();
	}

	/** Moves a slider through these shares of its way. */
	async slide(name, shares, seconds) {
		const slider = this.slider(name);
		const { x, y, width, height } = await slider.boundingBox();
		// The knob stays between the ends.
		const knob = 12;
		const places = shares.map((share) => ({
			x: x + knob + share * (width - 2 * knob),
			y: y + height / 2,
		}));
		await this.drag(places, seconds);
	}

	async #point([x, y]) {
		this.#finger = { x, y, shown: 0, pressed: 0 };
		await this.#during(0.2, (share) => {
			this.#finger.shown = share;
		});
	}

	#press(to) {
		const from = this.#finger.pressed;
		return this.#during(0.12, (share) => {
			this.#finger.pressed = between(from, to, share);
		});
	}

	#leave() {
		return this.#during(0.2, (share) => {
			this.#finger.shown = 1 - share;
		});
	}

	#touch(type) {
		const { x, y } = this.#finger;
		return this.browser.send("Input.dispatchTouchEvent", {
			type,
			touchPoints: type === "touchEnd" ? [] : [{ x, y, id: 0 }],
		});
	}

	async #during(seconds, step) {
		const count = Math.round(seconds * picturesPerSecond);
		for (let at = 1; at <= count; at++) {
			await step(at / count);
			this.#record();
		}
	}

	#record() {
		const way = this.#way;
		if (way && way.at < way.length) {
			const share = ease(++way.at / way.length);
			this.#view = Object.fromEntries(
				Object.entries(way.to).map(([name, to]) => [
					name,
					between(way.from[name], to, share),
				]),
			);
		}
		this.frames.push({
			picture: this.pictures.length - 1,
			fading: this.fading,
			view: this.#view,
			controls: { ...this.#controls },
			finger: { ...this.#finger },
		});
	}
}

/** Where one is after a share of the way through all places. */
function alongWay(places) {
	const lengths = places
		.slice(1)
		.map(([x, y], at) => Math.hypot(x - places[at][0], y - places[at][1]));
	const whole = lengths.reduce((sum, length) => sum + length, 0);
	return (share) => {
		let left = share * whole;
		for (const [at, length] of lengths.entries()) {
			if (left <= length || at === lengths.length - 1) {
				const part = length ? Math.min(1, left / length) : 1;
				const [from, to] = [places[at], places[at + 1]];
				return [between(from[0], to[0], part), between(from[1], to[1], part)];
			}
			left -= length;
		}
		return places[0];
	};
}
