import type { FaceBlur } from "../../../../engine/protocol/faceBlur.ts";
import type { Steadying } from "../../../../engine/steady/steadyViews.ts";
import { fontFile } from "../../../backend/storage/fontFile.ts";
import {
	localBase,
	localContentOf,
} from "../../../platform/files/localFiles.ts";
import { clipVideoPath } from "../../../project/clips/clipFiles.ts";
import {
	loadSteadying,
	steadyingPathOf,
} from "../../../project/clips/steadyingFile.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import type { CubeLut } from "../../looks/cubeLut.ts";
import { datedShader } from "../../looks/datedLook.ts";
import {
	animationAsset,
	effectAsset,
	filterAsset,
	transitionShaderAsset,
} from "../../looks/effectAssets.ts";
import { effectContents } from "../../looks/effectContents.ts";
import { faceBlurIn, loadFaces } from "../faces/knownFaces.ts";
import {
	type HeardSound,
	heardSound,
	wholeSound,
} from "../media/voiceEffects.ts";
import { contentsOf } from "./itemContents.ts";

/**
 * The files behind a project's items: where the engine finds their media, and the
 * shaders, tables and animations it is handed as content. Contents are empty until
 * `load` has read them.
 */
export class ItemFiles {
	readonly #steadyingContents = new WeakMap<TimelineItem, string | undefined>();
	/** By their bytes, which copies share. */
	readonly #steadyings = new Map<string | undefined, Steadying | undefined>();

	constructor(private readonly projectFolder: string) {}

	localPath(path: string): string {
		return path.startsWith(localBase) ? path : localBase + path;
	}

	/** The video or picture that a clip of the main track or an overlay shows. */
	mediaPath(item: TimelineItem): string {
		const picture = item.isImage ? item.imageSourcePath : item.mediaOverlayPath;
		const isPicture = item.isImage || item.isVideoOverlay === false;
		return this.localPath(
			isPicture && picture
				? picture
				: clipVideoPath(item.clipId, item.activeVersion, this.projectFolder),
		);
	}

	/** The file of which the timeline shows pictures. */
	thumbnailPath(item: TimelineItem): string {
		return this.mediaPath({ ...item, activeVersion: item.thumbnailVersion });
	}

	/** The file of which the timeline shows how loud it is. */
	soundPath(item: TimelineItem): string {
		const path = wholeSound(item, this.projectFolder);
		return path ? this.localPath(path) : "";
	}

	/** What a sound plays now, while its voice effect may still be on the way. */
	heardSound(item: TimelineItem): HeardSound {
		const { path, fromSec } = heardSound(item, this.projectFolder);
		return { path: path && this.localPath(path), fromSec };
	}

	/** The font that the user chose for an animated text, or else its own. */
	fontPath({ fontFamily, lottieAssetPath = "" }: TimelineItem): string {
		const own = /"fFamily":"([^"/]+)"/.exec(this.lottieJson(lottieAssetPath));
		return this.localPath(fontFile(fontFamily ?? own?.[1] ?? "Lexend"));
	}

	transitionShader(path: string): string {
		return effectContents.text(transitionShaderAsset(path));
	}

	effectShader(path: string): string {
		return datedShader(effectContents.text(effectAsset(path)), path);
	}

	animationShader(path: string): string {
		return effectContents.text(animationAsset(path));
	}

	lut(path: string): CubeLut | undefined {
		return effectContents.lut(filterAsset(path));
	}

	lottieJson(path: string): string {
		return effectContents.text(path);
	}

	/** What is blurred in a clip, on the main track or over it. */
	faceBlur(item: TimelineItem): FaceBlur | undefined {
		return faceBlurIn(item, this.mediaPath(item));
	}

	/** How a shaky film is made steady; undefined for all others. */
	steadying(item: TimelineItem): Steadying | undefined {
		return this.#steadyings.get(this.#steadyingContent(item));
	}

	/** A version's files never change, and most items are asked about again and again. */
	#steadyingContent(item: TimelineItem): string | undefined {
		if (!this.#steadyingContents.has(item)) {
			const path = steadyingPathOf(this.mediaPath(item));
			this.#steadyingContents.set(item, localContentOf(path));
		}
		return this.#steadyingContents.get(item);
	}

	/** Reads what the project needs and nobody has read before. */
	async load(project: ProjectState): Promise<void> {
		for (const item of [...project.videoClips, ...project.videoOverlayClips]) {
			await loadFaces(item, this.mediaPath(item), this.projectFolder);
			const content = this.#steadyingContent(item);
			if (!content || this.#steadyings.has(content)) continue;
			this.#steadyings.set(content, await loadSteadying(this.mediaPath(item)));
		}
		await effectContents.load(contentsOf(project).map(({ path }) => path));
	}

	/** The names of texts and looks that still can't be read; films would lack them. */
	async findUnreadable(project: ProjectState): Promise<string[]> {
		await this.load(project);
		const lost = contentsOf(project).filter(
			({ path }) => !effectContents.has(path),
		);
		return [...new Set(lost.map(({ name }) => name))];
	}
}
