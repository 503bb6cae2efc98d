/*
 * Collects what a template is published with: name, description, cover moment and the clips and
 * texts others may replace. The editor's own playhead serves as the cover picker, so the preview,
 * the slider and the value handed over agree. One TemplateGiving does the work for as long as the
 * form is mounted; while it reports progress, the fields are inert and the buttons give way to
 * that progress. Success clears the words and closes the layer, while a failure leaves the form
 * filled in for another attempt.
 */
import { type CSSProperties, useEffect, useState } from "react";
import { withoutUnseen } from "../../../protocol/peoplesText.ts";
import {
	longestDescription,
	longestTemplateName,
} from "../../../protocol/templates/templates.ts";
import { remoteConfigBool } from "../../backend/remoteConfig/remoteConfig.ts";
import { exportFailureText } from "../../editor/video/export/exportFailureText.ts";
import type { EditorSession } from "../../editor/video/session/editorSession.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { PreviewFrame } from "../../media/preview/PreviewFrame.tsx";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logError } from "../../platform/log/appLog.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Slider } from "../../ui/components/Slider.tsx";
import { TextField } from "../../ui/components/TextField.tsx";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import { showErrorToast, showSuccessToast } from "../../ui/overlay/toasts.ts";
import { useHeldBack, useLayer } from "../../ui/overlay/useLayer.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./GiveForm.module.css";
import { GivingProgress } from "./GivingProgress.tsx";
import { broughtSounds } from "./givenFilm.ts";
import { ReplaceableClips, ReplaceableTexts } from "./ReplaceableItems.tsx";
import { TemplateGiving } from "./templateGiving.ts";
import { useTemplateWords } from "./useTemplateWords.ts";

/** What others get to see of the film, and what of it they replace. */
export function GiveForm({ session }: { session: EditorSession }) {
	const layer = useLayer();
	const film = useValue(session.project);
	const { canvasWidth = 1080, canvasHeight = 1920 } = film;
	const { playback } = session;
	const coverSec = useValue(playback.playhead);
	// The initializer function makes one TemplateGiving on the first render and keeps it, so later
	// renders share its progress and the effect below closes the same one that gave.
	const [giving] = useState(() => new TemplateGiving(session));
	const isGiving = useValue(giving.progress) !== undefined;
	const words = useTemplateWords(session.projectFolder);
	const { name, description } = words;
	// Holds the ids of what stays as it is, not of what is replaced, so everything counts as
	// replaceable until it is toggled. Clips and texts share this one set.
	const [fixed, setFixed] = useState<ReadonlySet<string>>(new Set());

	const clips = [...film.videoClips, ...film.videoOverlayClips];
	// Texts without a Lottie asset and those with caption cues are not offered at all, so they
	// never count towards what can be replaced.
	const texts = film.textClips.filter(
		({ lottieAssetPath, captionCues }) => lottieAssetPath && !captionCues,
	);
	const replaced = clips.filter(({ clipId }) => !fixed.has(clipId));
	const replacedTexts = texts.filter(({ clipId }) => !fixed.has(clipId));
	// The name is asked for first, then at least one replaceable item; either message also
	// disables both buttons. A name of two spaces trims to nothing and counts as missing. With two
	// clips and one text, fixing all three leaves 0 + 0 and shows the second message. An empty
	// description is accepted.
	const missing = !withoutUnseen(name).trim()
		? appStrings.enterTemplateName
		: replaced.length + replacedTexts.length === 0
			? appStrings.noReplaceableSlots
			: undefined;

	useEffect(() => {
		// Read before the seek to 0 below moves it, so that the cleanup can put the editor back
		// where it was.
		const playhead = playback.playhead.value;
		// The first picture is the cover until another one is chosen.
		void playback.pause().then(() => playback.seek(0));
		// Runs when the form goes away, whether the template was given or not: the giving is
		// closed and the editor gets its earlier playhead back instead of the cover's.
		return () => {
			void giving.close();
			void playback.seek(playhead);
		};
	}, [playback, giving]);
	useHeldBack(isGiving, () => giving.cancel());

	const toggle = (clipId: string) => {
		// A copy is changed because React compares state by identity and would skip a render for
		// the same Set. delete tells whether the id was there, so one call both unfixes a fixed
		// item and finds out that another has to be added.
		const changed = new Set(fixed);
		if (!changed.delete(clipId)) changed.add(clipId);
		setFixed(changed);
	};
	const give = async (isPrivate: boolean) => {
		const mode = isPrivate ? "private" : "review";
		logAnalyticsEvent("savtpl_post_tap", { mode });
		const isChecked = remoteConfigBool("checks_music");
		// Only a template for others is held to this, and only while the remote switch is off; a
		// private one may keep the sounds it brought. Returning here comes before anything is
		// begun, though the tap has already been logged.
		if (!isPrivate && !isChecked && broughtSounds(film).length)
			return void showErrorToast(appStrings.onlyOwnMusic);
		try {
			// Takes the values of the render in which the button was tapped. Clips are handed over
			// by clipId but texts by overlayId, although both are toggled by clipId.
			await giving.give({
				name: withoutUnseen(name).trim(),
				description: withoutUnseen(description).trim(),
				isPrivate,
				coverSec,
				replaceable: {
					clips: new Set(replaced.map(({ clipId }) => clipId)),
					texts: new Set(replacedTexts.map(({ overlayId = "" }) => overlayId)),
				},
			});
			// Reached only once giving has succeeded, so a failed or cancelled attempt that throws
			// keeps what was typed.
			words.forget();
			void showSuccessToast(
				isPrivate ? appStrings.templateSaved : appStrings.templateInReview,
			);
			layer.close();
		} catch (error) {
			// Errors that carry a problem come from saving the film and get a text that takes the
			// film into account; all others go to the general handler.
			if (!("problem" in (error as Error))) {
				void handleProcessUiError(error);
				return;
			}
			logError("The template's film can't be saved", error);
			void showErrorToast(exportFailureText(error, film));
		}
	};
	return (
		<div className={styles.form}>
			<div className={styles.scroller} inert={isGiving}>
				<section className={styles.cover}>
					<div
						className={styles.picture}
						style={{ "--ratio": canvasWidth / canvasHeight } as CSSProperties}
					>
						<PreviewFrame width={canvasWidth} height={canvasHeight} />
					</div>
					<Slider
						label={appStrings.changeCover}
						value={playback.playhead}
						max={session.durationSec}
						step={0}
						thumb="pill"
						format={formatMinutesSeconds}
						onInput={(seconds) => void playback.seek(seconds)}
					/>
					<span>{appStrings.changeCover}</span>
				</section>
				<div className={styles.about}>
					<TextField
						placeholder={appStrings.enterTemplateName}
						value={name}
						onChange={(name) => words.write({ name })}
						maxLength={longestTemplateName}
						autoCapitalize="sentences"
					/>
					<TextField
						placeholder={appStrings.describeTemplate}
						value={description}
						onChange={(description) => words.write({ description })}
						maxLength={longestDescription}
						rows={2}
						autoCapitalize="sentences"
					/>
					<ReplaceableClips items={clips} fixed={fixed} onToggle={toggle} />
					<ReplaceableTexts items={texts} fixed={fixed} onToggle={toggle} />
				</div>
			</div>
			<div className={styles.buttons}>
				{isGiving ? (
					<GivingProgress giving={giving} />
				) : (
					<>
						{missing && <p className={styles.missing}>{missing}</p>}
						<Button
							size="large"
							wide
							icon="postAsTemplate"
							disabled={missing !== undefined}
							onClick={() => give(false)}
						>
							{appStrings.sendToReview}
						</Button>
						<Button
							size="large"
							wide
							kind="tonal"
							tone="neutral"
							icon="slotLocked"
							disabled={missing !== undefined}
							onClick={() => give(true)}
						>
							{appStrings.saveAsPrivate}
						</Button>
					</>
				)}
			</div>
		</div>
	);
}
