import { logWarning } from "../../../../platform/log/appLog.ts";
import { savesData } from "../../../../platform/offline/savesData.ts";
import {
	areCaptions,
	captionSpan,
	saidAtSec,
} from "../../../../project/captions.ts";
import { changeItem, findItem } from "../../../../project/projectDocument.ts";
import type {
	OverlayCaptionCue,
	TimelineItem,
} from "../../../../project/timelineItem.ts";
import { effectContents } from "../../../looks/effectContents.ts";
import { textSec, withText, wordless } from "../../session/addText.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import {
	addCaption,
	type pausesIn,
} from "../../timeline/captions/addCaption.ts";
import { withWords } from "../../timeline/captions/editCaptions.ts";

const firstStyle = "packages/gui_editor_video/assets/lottie_texts/static.json";
/** Who pauses for so long wants to see the words move. */
const pauseMs = 900;
/** A caption played to its very end would let the next one flash up. */
const beforeNextSec = 0.1;

interface TextValues {
	customText: string;
	fontFamily: string | undefined;
	lottieAssetPath: string;
}

/** The text that an open tool tries out: a new one, or the selected one. */
export class TextTrial {
	#clipId?: string;
	readonly #isNew: boolean;
	readonly #beganSec: number;
	/** Of captions, only one gets other words: the one under the playhead, until another is chosen. */
	#captionId?: string;
	/** What was typed and chosen before a new text began to exist. */
	#early: Partial<TextValues> = {};
	#replay = 0;
	/**
	 * Captions that were typed anew, and what they said before: only that tells when their words
	 * are said, also after a moment without any.
	 */
	readonly #heard = new WeakMap<OverlayCaptionCue, OverlayCaptionCue>();

	constructor(private readonly session: EditorSession) {
		this.#beganSec = session.playback.playhead.value;
		this.#clipId = session.selectedItem?.lottieAssetPath
			? session.selectedId.value
			: undefined;
		this.#isNew = this.#clipId === undefined;
		const item = this.item;
		const captions = item?.captionCues ?? [];
		const isInSight = ({ offsetStartSec }: OverlayCaptionCue) =>
			item !== undefined && saidAtSec(item, offsetStartSec) <= this.#beganSec;
		this.#captionId = (captions.findLast(isInSight) ?? captions[0])?.overlayId;
	}

	get words(): string {
		return this.#caption?.text ?? this.item?.customText ?? "";
	}

	/** Whether the text says anything. */
	get hasWords(): boolean {
		const { item } = this;
		return !!item && (areCaptions(item) || !!item.customText?.trim());
	}

	get #caption(): OverlayCaptionCue | undefined {
		const captions = this.item?.captionCues;
		return captions?.find(({ overlayId }) => overlayId === this.#captionId);
	}

	/** Where the words that are edited begin. */
	get #startSec(): number {
		const { item } = this;
		const caption = this.#caption;
		if (!item) return 0;
		return (caption && captionSpan(item, caption)?.[0]) ?? item.startSec;
	}

	get item(): TimelineItem | undefined {
		const { project } = this.session;
		return this.#clipId === undefined
			? undefined
			: findItem(project.value, this.#clipId)?.item;
	}

	/** Shows the words at rest, and then how they come; a new text begins to exist. */
	async begin(): Promise<void> {
		const { session } = this;
		if (this.#clipId === undefined) {
			const clipId = session.takeId("overlay");
			this.#clipId = clipId;
			await effectContents.load([firstStyle]);
			if (!this.#isOpen) return;
			session.change((project) =>
				withText(session, project, clipId, {
					lottieAssetPath: firstStyle,
					customText: "",
					...this.#early,
					label: wordless,
				}),
			);
			session.selectTimelineItem(clipId);
			void this.#leaveFacesFree().catch((error) =>
				logWarning("New words stay where they are", error),
			);
		}
		await this.#showAtRest();
		this.play();
	}

	/** Whoever has moved the words meanwhile knows better where they belong. */
	async #leaveFacesFree(): Promise<void> {
		const { session, item } = this;
		if (!item || savesData()) return;
		const { clipId, box } = item;
		const { heightOffFaces } = await import("./offFaces.ts");
		const posY = await heightOffFaces(session, item);
		if (posY === box.posY || this.item?.box !== box || !this.#isOpen) return;
		session.change((project) =>
			changeItem(project, clipId, (item) => ({
				...item,
				box: { ...box, posY },
			})),
		);
	}

	/** What is typed is seen at once, and moves when the hands rest. */
	setWords(customText: string): void {
		this.#change({ customText });
		void this.#showAtRest();
		this.#playLater(pauseMs);
	}

	get captionId(): string | undefined {
		return this.#captionId;
	}

	/** Shows another caption, whose words are the ones to change now. */
	chooseCaption(overlayId: string): void {
		clearTimeout(this.#replay);
		this.#captionId = overlayId;
		void this.#showAtRest();
	}

	/** Cuts captions, joins them, or changes their words. */
	changeCaptions(change: (captions: TimelineItem) => TimelineItem): void {
		const clipId = this.#clipId;
		if (clipId === undefined) return;
		clearTimeout(this.#replay);
		this.session.change((project) => changeItem(project, clipId, change));
	}

	/** Shows the film where a caption may be missing. */
	async lookAt(timeSec: number): Promise<void> {
		clearTimeout(this.#replay);
		const { playback } = this.session;
		await playback.stopPreviewPlayback({ restorePlayhead: true });
		await playback.seek(timeSec);
	}

	/** Writes a caption where nothing was heard. */
	write(
		{ overlayId, span }: ReturnType<typeof pausesIn>[number],
		words: string,
	): void {
		this.changeCaptions((item) => addCaption(item, overlayId, span));
		this.#captionId = overlayId;
		this.setWords(words);
	}

	setFont(fontFamily: string | undefined): void {
		this.#change({ fontFamily });
		this.play();
	}

	async setStyle(lottieAssetPath: string, signal: AbortSignal): Promise<void> {
		await effectContents.load([lottieAssetPath]);
		if (signal.aborted) return;
		this.#change({ lottieAssetPath });
		this.play();
	}

	play(): void {
		clearTimeout(this.#replay);
		const { item } = this;
		if (!item || !this.#isOpen) return;
		const { playback } = this.session;
		const caption = this.#caption;
		void playback.playPreviewRange(
			this.#startSec,
			caption
				? Math.max(
						0,
						caption.offsetEndSec - caption.offsetStartSec - beforeNextSec,
					)
				: Math.min(item.durationSec, textSec),
		);
	}

	/** Without words it would stay where nobody sees it. False: that has closed its tool. */
	async delete(): Promise<false> {
		const { item } = this;
		if (item) await this.session.deleteTimelineItem(item.clipId);
		if (this.#isOpen) this.endWithoutText();
		return false;
	}

	/** The text was deleted: a new one has then never been there. */
	endWithoutText(): void {
		const { toolbox } = this.session;
		if (this.#isNew) toolbox.drop();
		else toolbox.keep();
	}

	/** The tool is closed: without its text the film stands where it stood before. */
	end(): void {
		clearTimeout(this.#replay);
		queueMicrotask(() => {
			if (!this.item) void this.session.playback.seek(this.#beganSec);
		});
	}

	get #isOpen(): boolean {
		return this.session.toolbox.open.value !== undefined;
	}

	#change(values: Partial<TextValues>): void {
		const clipId = this.#clipId;
		if (clipId === undefined || !this.item) {
			this.#early = { ...this.#early, ...values };
			return;
		}
		const { customText, ...looks } = values;
		if (this.#captionId !== undefined) {
			if (customText !== undefined)
				this.changeCaptions((item) => ({
					...item,
					captionCues: item.captionCues?.map((caption) =>
						caption.overlayId === this.#captionId
							? this.#retype(caption, customText)
							: caption,
					),
				}));
			// All captions of a film look alike.
			else
				this.session.change((project) => ({
					...project,
					textClips: project.textClips.map((item) =>
						areCaptions(item) ? { ...item, ...looks } : item,
					),
				}));
			return;
		}
		this.session.change((project) =>
			changeItem(project, clipId, (item) => {
				const changed = { ...item, ...values };
				const label = changed.customText?.trim() || wordless;
				return { ...changed, label };
			}),
		);
	}

	#retype(caption: OverlayCaptionCue, words: string): OverlayCaptionCue {
		const heard = this.#heard.get(caption) ?? caption;
		const retyped = withWords(heard, words);
		this.#heard.set(retyped, heard);
		return retyped;
	}

	#playLater(ms: number): void {
		clearTimeout(this.#replay);
		this.#replay = window.setTimeout(() => this.play(), ms);
	}

	async #showAtRest(): Promise<void> {
		const { item } = this;
		if (!item) return;
		const { playback } = this.session;
		await playback.stopPreviewPlayback({ restorePlayhead: true });
		// There the film shows the words as they are once they have arrived.
		if (playback.playhead.value !== this.#startSec)
			await playback.seek(this.#startSec);
	}
}
