/**
 * The vector animation player. It was written for pages and draws text only from
 * outlines stored in the animation. Here it runs in a worker and draws the user's own
 * words, so two things are mended when it is loaded: the few page objects that it asks
 * for get stand-ins, and its text layers draw through the browser's own text drawing,
 * which knows every script and falls back from font to font.
 */
export interface LottieAnimation {
	goToAndStop(frame: number, isFrame: true): void;
	resize(width: number, height: number): void;
	destroy(): void;
	renderer: LottieRenderer;
}

interface LottieRenderer {
	elements: LottieTextElement[];
	/** Whether the last moment looked different from the one before. */
	globalData: { _mdf: boolean };
	contextData: {
		stack: { opacity: number }[];
		cArrPos: number;
		currentOpacity: number;
	};
	save(): void;
	restore(): void;
	ctxTransform(matrix: ArrayLike<number>): void;
	ctxOpacity(opacity: number): void;
	ctxFillStyle(color: string): void;
	ctxStrokeStyle(color: string): void;
	ctxLineWidth(width: number): void;
	ctxLineCap(cap: string): void;
	ctxLineJoin(join: string): void;
	ctxFill(): void;
	ctxStroke(): void;
}

interface TextDocument {
	finalText: string[];
	finalSize: number;
	f: string;
	fc?: number[];
	sc?: number[];
	sw?: number;
	fStyle: string;
	fWeight: string;
	l: { n: boolean; val: string; line: number }[];
}

interface DrawnLetter {
	/** Where the letter stands; a 4 × 4 matrix. */
	p: ArrayLike<number>;
	o: number;
	/** Empty where the text's own values hold. */
	fc?: string;
	sc?: string;
	sw?: number;
}

interface LottieTextElement {
	textProperty: { currentData: TextDocument };
	textAnimator: {
		renderedLetters: DrawnLetter[];
		getMeasures(document: TextDocument, changed: boolean): void;
	};
	lettersChangedFlag: boolean;
	canvasContext: OffscreenCanvasRenderingContext2D;
	globalData: {
		renderer: LottieRenderer;
		fontManager: FontManager;
	};
	validateText(): void;
	buildNewText(): void;
	renderInnerContent(): void;
	buildColor(color: number[]): string;
}

interface LottieFont {
	fName: string;
	fFamily: string;
	fWeight: string;
	cache: Record<string, number>;
	helper: { measureText(text: string): number };
}

interface FontManager {
	isLoaded: boolean;
	fonts: LottieFont[];
	addFonts(list: { list: LottieFont[] } | undefined): void;
	getFontByName(name: string): LottieFont;
}

interface Player {
	loadAnimation(options: {
		renderer: "canvas";
		loop: false;
		autoplay: false;
		animationData: unknown;
		rendererSettings: {
			context: OffscreenCanvasRenderingContext2D;
			clearCanvas: true;
		};
	}): LottieAnimation;
}

let player: Promise<Player> | undefined;

export async function loadLottie(
	animation: object,
	context: OffscreenCanvasRenderingContext2D,
): Promise<LottieAnimation> {
	player ??= startPlayer();
	return play(await player, animation, context);
}

/** Changes the size of the canvas, which then forgets the styles that were set on it. */
export function resizeLottie(
	animation: LottieAnimation,
	width: number,
	height: number,
): void {
	Object.assign(animation.renderer.contextData, {
		appliedFillStyle: "",
		appliedStrokeStyle: "",
		appliedLineWidth: "",
		appliedLineCap: "",
		appliedLineJoin: "",
		appliedMiterLimit: "",
	});
	animation.resize(width, height);
}

const play = (
	lottie: Player,
	animationData: object,
	context: OffscreenCanvasRenderingContext2D,
) =>
	lottie.loadAnimation({
		renderer: "canvas",
		loop: false,
		autoplay: false,
		animationData,
		rendererSettings: { context, clearCanvas: true },
	});

async function startPlayer(): Promise<Player> {
	if (typeof document === "undefined") standInForPage();
	const module = await import(
		"lottie-web/build/player/esm/lottie_light_canvas.min.js"
	);
	const lottie = module.default as Player;
	drawTextWithFonts(lottie);
	return lottie;
}

function standInForPage(): void {
	const nothing = () => undefined;
	const element = () => ({
		style: {},
		setAttribute: nothing,
		appendChild: nothing,
	});
	Object.assign(globalThis, {
		window: globalThis,
		document: {
			readyState: "complete",
			body: null,
			createElement: (name: string) =>
				name === "canvas" ? new OffscreenCanvas(1, 1) : element(),
			createElementNS: element,
			getElementsByTagName: () => [],
			getElementsByClassName: () => [],
		},
	});
}

/** The text layer's class is reached through an animation that has one, empty. */
function drawTextWithFonts(lottie: Player): void {
	const still = { a: 0, k: 0 };
	const empty = play(
		lottie,
		{
			...{
				v: "5.7.0",
				fr: 30,
				ip: 0,
				op: 1,
				w: 1,
				h: 1,
				assets: [],
				chars: [],
			},
			fonts: { list: [{ fName: "a", fFamily: "a", fStyle: "", ascent: 0 }] },
			layers: [
				{
					...{ ty: 5, ind: 1, ip: 0, op: 1, st: 0, sr: 1, bm: 0 },
					ks: {
						...{ o: still, r: still },
						p: { a: 0, k: [0, 0, 0] },
						a: { a: 0, k: [0, 0, 0] },
						s: { a: 0, k: [100, 100, 100] },
					},
					t: {
						d: {
							k: [
								{ t: 0, s: { s: 1, f: "a", t: "", j: 0, tr: 0, lh: 1, ls: 0 } },
							],
						},
						...{ p: {}, m: { g: 1, a: { a: 0, k: [0, 0] } }, a: [] },
					},
				},
			],
		},
		new OffscreenCanvas(1, 1).getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D,
	);
	const element = empty.renderer.elements[0] as LottieTextElement;
	const textElement = Object.getPrototypeOf(element) as LottieTextElement;
	const textProperty = Object.getPrototypeOf(element.textProperty) as {
		buildFinalText(text: string): string[];
	};
	const fontManager = Object.getPrototypeOf(
		element.globalData.fontManager,
	) as FontManager;
	empty.destroy();

	fontManager.addFonts = useLoadedFonts;
	textProperty.buildFinalText = lettersOf;
	textElement.buildNewText = () => {};
	textElement.renderInnerContent = drawText;
}

/** Fonts are loaded before an animation is; the player only has to measure them. */
function useLoadedFonts(
	this: FontManager,
	fonts: { list: LottieFont[] } | undefined,
): void {
	this.isLoaded = true;
	this.fonts = fonts?.list ?? [];
	for (const font of this.fonts) {
		const context = new OffscreenCanvas(1, 1).getContext("2d");
		if (!context) continue;
		context.font = `${font.fWeight} 100px ${font.fFamily}`;
		font.cache = {};
		font.helper = { measureText: (text) => context.measureText(text).width };
	}
}

const segmenter = new Intl.Segmenter(undefined, { granularity: "grapheme" });
const joinedScripts =
	/[\p{Script=Arabic}\p{Script=Hebrew}\p{Script=Syriac}\p{Script=Nko}]/u;

/**
 * What text animations move one by one: letters as people see them. In scripts that run
 * from right to left a whole line stays together, so that its letters join and its words
 * keep their order.
 */
export function lettersOf(text: string): string[] {
	return text
		.split(/(\r)/)
		.flatMap((line) =>
			joinedScripts.test(line)
				? [line]
				: Array.from(segmenter.segment(line), ({ segment }) => segment),
		);
}

function drawText(this: LottieTextElement): void {
	this.validateText();
	const text = this.textProperty.currentData;
	const { renderer, fontManager } = this.globalData;
	const context = this.canvasContext;
	const family = fontManager.getFontByName(text.f).fFamily;
	context.font = `${text.fStyle} ${text.fWeight} ${text.finalSize}px ${family}`;
	renderer.ctxLineCap("round");
	renderer.ctxLineJoin("round");
	this.textAnimator.getMeasures(text, this.lettersChangedFlag);

	for (const [i, letter] of text.l.entries()) {
		const drawn = this.textAnimator.renderedLetters[i];
		if (letter.n || !letter.val.trim() || !drawn) continue;
		renderer.save();
		renderer.ctxTransform(drawn.p);
		renderer.ctxOpacity(drawn.o);
		// The player keeps only the last opacity; letters need that of their layer too.
		const { contextData } = renderer;
		context.globalAlpha =
			contextData.stack[contextData.cArrPos]?.opacity ?? drawn.o;
		// Filling and stroking nothing makes the player hand its colours to the canvas.
		context.beginPath();
		const outline = drawn.sw || text.sw;
		if (text.sc && outline) {
			renderer.ctxStrokeStyle(drawn.sc || this.buildColor(text.sc));
			renderer.ctxLineWidth(outline);
			renderer.ctxStroke();
			context.strokeText(letter.val, 0, 0);
		}
		if (text.fc) {
			renderer.ctxFillStyle(drawn.fc || this.buildColor(text.fc));
			renderer.ctxFill();
			context.fillText(letter.val, 0, 0);
		}
		context.globalAlpha = contextData.currentOpacity;
		renderer.restore();
	}
}
