import type { FramePlan, TextContent } from "../framePlan.ts";
import { LookError } from "../lookError.ts";
import type { OpenFile } from "../openFile.ts";
import { AnimatedText } from "../text/animatedText.ts";
import { fillTexture } from "./fillTexture.ts";
import type { Drawable } from "./pictureTexture.ts";
import { createTexture } from "./target.ts";

interface LoadedText {
	/** What it was made from. */
	content: string;
	loading: Promise<void>;
	isSettled: boolean;
	animation?: AnimatedText;
	drawable?: Drawable;
	lastUse: number;
}

/** Texts that have not been on screen for this many pictures are let go. */
const mostIdleDrawings = 300;

/** The animated texts on screen, on the graphics side. */
export class TextTextures {
	private readonly texts = new Map<string, LoadedText>();
	private drawings = 0;

	constructor(
		private readonly gl: WebGL2RenderingContext,
		private readonly openFile: OpenFile,
		/** Fails where a text can't be drawn, instead of leaving it out. */
		private readonly isStrict: boolean,
	) {}

	/** Resolves once all texts of the plan can be drawn, or have failed to load. */
	async load(plan: FramePlan): Promise<void> {
		this.drawings++;
		const loading = plan.overlays.map(({ content }) =>
			content.kind === "text"
				? this.find(content.key, content.text).loading
				: undefined,
		);
		for (const { key, text } of plan.soon.texts) this.find(key, text);
		for (const [key, text] of this.texts)
			if (this.drawings - text.lastUse > mostIdleDrawings)
				this.remove(key, text);
		await Promise.all(loading);
	}

	/** Whether some text of the plan is still on its way. */
	isLoading(plan: FramePlan): boolean {
		return plan.overlays.some(
			({ content }) =>
				content.kind === "text" && !this.texts.get(content.key)?.isSettled,
		);
	}

	/** The shape of a text, for finding its place. */
	sizeOf(key: string): { width: number; height: number } | undefined {
		return this.texts.get(key)?.animation;
	}

	/** A text at a moment, `width` pixels wide. */
	draw(key: string, timeSec: number, width: number): Drawable | undefined {
		const text = this.texts.get(key);
		if (!text?.animation) return undefined;
		const { animation } = text;
		const changed = animation.draw(timeSec, width);
		if (text.drawable && !changed) return text.drawable;
		text.drawable ??= {
			layout: "rgba",
			textures: [createTexture(this.gl)],
			rotation: 0,
			flipped: false,
			width: animation.width,
			height: animation.height,
			version: 0,
		};
		text.drawable.version++;
		const { gl } = this;
		gl.activeTexture(gl.TEXTURE0);
		gl.bindTexture(gl.TEXTURE_2D, text.drawable.textures[0] as WebGLTexture);
		fillTexture(gl, animation.canvas);
		return text.drawable;
	}

	clear(): void {
		for (const [key, text] of this.texts) this.remove(key, text);
	}

	private find(key: string, text: TextContent): LoadedText {
		const content = `${text.fallbackFonts}\n${text.fontPath}\n${text.fontFamily}\n${text.words}\n${text.wordTimes}\n${text.animationJson}`;
		let found = this.texts.get(key);
		if (!found) {
			const loading = Promise.resolve();
			found = { content: "", loading, isSettled: false, lastUse: 0 };
			this.texts.set(key, found);
		}
		if (found.content !== content) this.start(found, text, content);
		found.lastUse = this.drawings;
		return found;
	}

	/** What was shown before stays until the new words are ready. */
	private start(shown: LoadedText, text: TextContent, content: string): void {
		shown.content = content;
		shown.isSettled = false;
		const isWanted = () => shown.content === content;
		shown.loading = AnimatedText.load(text, this.openFile)
			.then(
				(animation) => {
					if (isWanted()) shown.animation = animation;
				},
				(cause) => {
					if (this.isStrict)
						throw new LookError("A text is broken.", { cause });
					console.warn("A text can't be drawn", cause);
				},
			)
			.finally(() => {
				if (isWanted()) shown.isSettled = true;
			});
		// It counts once the text is to be drawn.
		shown.loading.catch(() => {});
	}

	private remove(key: string, text: LoadedText): void {
		for (const texture of text.drawable?.textures ?? [])
			this.gl.deleteTexture(texture);
		this.texts.delete(key);
	}
}
