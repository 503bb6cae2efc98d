import { useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { runtimeStore } from "../../../platform/preferences/stores.ts";
import { opensWithPro } from "../../../store/paywall/opensWithPro.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { ChoiceRow } from "../../../ui/components/ChoiceRow.tsx";
import { formatFileSize } from "../../../ui/formatFileSize.ts";
import { formatMinutesSeconds } from "../../../ui/formatMinutesSeconds.ts";
import { useLayer } from "../../../ui/overlay/useLayer.ts";
import { processUi } from "../../../ui/process/processUi.ts";
import { useNotifier } from "../../../ui/useNotifier.ts";
import type { EditorSession } from "../session/editorSession.ts";
import {
	type ExportSettings,
	exportBitrates,
	exportFps,
	exportResolutions,
} from "../session/exportSettings.ts";
import styles from "./ExportSettingsSheet.module.css";
import {
	canvasOf,
	expectedFilm,
	isResolutionOffered,
	suggestedBitrates,
	suggestedSettings,
} from "./exportChoices.ts";
import { PostAsTemplate } from "./PostAsTemplate.tsx";
import { isPaid, settleQuality, withinHabit } from "./paidResolutions.ts";

interface ExportSettingsSheetProps {
	session: EditorSession;
	/** Those of an attempt before. */
	settings?: ExportSettings;
	offersTemplate: boolean;
}

/** Asks how the film is to be saved; closes with the settings. */
export function ExportSettingsSheet({
	session,
	settings: earlier,
	offersTemplate,
}: ExportSettingsSheetProps) {
	const { close } = useLayer<ExportSettings>();
	const project = session.project.value;
	const canvas = canvasOf(project);
	const [settings, setSettings] = useState(
		earlier ?? withinHabit(suggestedSettings(project)),
	);
	useNotifier(runtimeStore);
	const film = expectedFilm(settings, canvas, session.durationSec);
	const { resolution } = settings;
	const resolutions = keysOf(exportResolutions);
	const offered = resolutions.filter((each) =>
		isResolutionOffered(each, canvas),
	);

	const choose = (chosen: typeof resolution) => {
		// Until it was chosen by hand, the bitrate suits the resolution.
		const follows = settings.bitrate === suggestedBitrates[resolution];
		const bitrate = follows ? suggestedBitrates[chosen] : settings.bitrate;
		setSettings({ ...settings, resolution: chosen, bitrate });
	};

	return (
		<div className={styles.sheet}>
			<h2 className={styles.title}>{appStrings.exportLabel}</h2>
			<div className={styles.section}>
				{appStrings.resolution}
				<ChoiceRow
					label={appStrings.resolution}
					choices={resolutions.map((value) => ({
						value,
						label: exportResolutions[value].label,
						icon: isPaid(value) ? "crownA" : undefined,
						refusal: offered.includes(value)
							? undefined
							: appStrings.filmIsSmaller,
					}))}
					value={resolution}
					onChange={async (chosen) => {
						const isOpen =
							!isPaid(chosen) ||
							(await processUi(() => opensWithPro("video_export")));
						if (isOpen) choose(chosen);
					}}
				/>
			</div>
			<div className={styles.section}>
				FPS
				<ChoiceRow
					label="FPS"
					choices={keysOf(exportFps).map((value) => ({
						value,
						label: String(exportFps[value]),
					}))}
					value={settings.fps}
					onChange={(fps) => setSettings({ ...settings, fps })}
				/>
			</div>
			<div className={styles.section}>
				{appStrings.bitrateMbps}
				<ChoiceRow
					label={appStrings.bitrate}
					choices={keysOf(exportBitrates).map((value) => ({
						value,
						label: String(exportBitrates[value]),
					}))}
					value={settings.bitrate}
					onChange={(bitrate) => setSettings({ ...settings, bitrate })}
				/>
			</div>
			<p className={styles.film}>
				<span>
					<bdi dir="ltr">
						{film.width} × {film.height}
					</bdi>
				</span>
				<span>{formatMinutesSeconds(session.durationSec)}</span>
				<span>{appStrings.upToSize({ size: formatFileSize(film.bytes) })}</span>
			</p>
			<div className={styles.buttons}>
				<Button
					size="large"
					wide
					icon="download"
					onClick={async () => {
						const settled = await processUi(() =>
							settleQuality(settings, offered),
						);
						if (settled) close(settled);
					}}
				>
					{appStrings.exportLabel}
				</Button>
				{offersTemplate && <PostAsTemplate session={session} onTap={close} />}
			</div>
		</div>
	);
}

const keysOf = <Key extends string>(choices: Record<Key, unknown>) =>
	Object.keys(choices) as Key[];
