import { useState } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { AutoFitText } from "../components/AutoFitText.tsx";
import { Button } from "../components/Button.tsx";
import { EmptyState } from "../components/EmptyState.tsx";
import { ListRow } from "../components/ListRow.tsx";
import { Logo } from "../components/Logo.tsx";
import { ProgressRing } from "../components/ProgressRing.tsx";
import { Strip } from "../components/Strip.tsx";
import { Tabs } from "../components/Tabs.tsx";
import { ToolIconButton } from "../components/ToolIconButton.tsx";
import { MediaView } from "../media/MediaView.tsx";
import { showAppDialog, showSheet } from "../overlay/dialogs.ts";
import { layers } from "../overlay/layerStack.ts";
import {
	showTextInputDialog,
	showTwoActionDialog,
} from "../overlay/questions.tsx";
import { showErrorToast, showSuccessToast } from "../overlay/toasts.ts";
import { AppScreenScaffold } from "../screen/AppScreenScaffold.tsx";
import { TopBar } from "../screen/TopBar.tsx";
import { ZoomableView } from "../zoom/ZoomableView.tsx";
import styles from "./Gallery.module.css";
import { Line, Section } from "./Section.tsx";

const tools = [
	"splitVideo",
	"audio",
	"text",
	"addSticker",
	"filters",
	"videoEffect",
	"speed",
	"stabilize",
] as const;

function ToolStrip() {
	const [selected, setSelected] = useState<string>("filters");
	return (
		<Strip label="Tools" selected={selected}>
			{tools.map((tool) => (
				<ToolIconButton
					key={tool}
					icon={tool}
					selected={tool === selected}
					disabled={tool === "speed"}
					onClick={() => setSelected(tool)}
				/>
			))}
		</Strip>
	);
}

export function Tools() {
	const [tab, setTab] = useState("clips");
	return (
		<Section title="Tools">
			<ToolStrip />
			<Line>
				<ToolIconButton icon="sculpt" changed onClick={() => {}} />
				<ToolIconButton icon="makeup" disabled onClick={() => {}} />
			</Line>
			<Tabs
				label="Template parts"
				segmented
				selected={tab}
				onSelect={setTab}
				tabs={[
					{ id: "clips", label: appStrings.clips, icon: "clips" },
					{ id: "audio", label: appStrings.audio, icon: "audio" },
					{ id: "text", label: appStrings.text, icon: "text" },
				]}
			/>
			<Logo />
			<div className={styles.narrowTexts}>
				<AutoFitText>A text that is cut when it is long</AutoFitText>
				<AutoFitText mode="slide">
					A text that slides when it is long
				</AutoFitText>
			</div>
		</Section>
	);
}

export function States() {
	return (
		<Section title="Progress, media, nothing">
			<Line>
				<ProgressRing value={0.64} label="Export" />
				<ProgressRing value={0.3} size={32} label="Upload" />
				<div className={styles.tile}>
					<ZoomableView>
						<MediaView path="assets/logo/logo.png" />
					</ZoomableView>
				</div>
				<div className={styles.tile}>
					<MediaView path="assets/missing.png" />
				</div>
			</Line>
			<div className={styles.card}>
				<EmptyState
					icon="folder"
					title={appStrings.nothingHereYet}
					action={<Button>{appStrings.startEditing}</Button>}
				/>
			</div>
		</Section>
	);
}

export function Overlays() {
	return (
		<Section title="Over everything">
			<Line>
				<Button
					kind="tonal"
					onClick={() =>
						showTwoActionDialog({
							title: appStrings.deleteProjectQuestion,
							confirmLabel: appStrings.deleteLabel,
							danger: true,
						})
					}
				>
					Question
				</Button>
				<Button
					kind="tonal"
					onClick={() =>
						showTextInputDialog({
							title: appStrings.renameProject,
							text: "Summer in Lisbon",
						})
					}
				>
					Text input
				</Button>
				<Button
					kind="tonal"
					onClick={() =>
						showSheet((close) => (
							<>
								<ListRow
									icon="edit"
									title={appStrings.rename}
									onClick={close}
								/>
								<ListRow
									icon="duplicateItem"
									title={appStrings.duplicate}
									onClick={close}
								/>
								<ListRow
									icon="deleteItem"
									title={appStrings.deleteLabel}
									danger
									onClick={close}
								/>
							</>
						))
					}
				>
					Sheet
				</Button>
				<Button
					kind="tonal"
					onClick={() => showSuccessToast(appStrings.videoSaved)}
				>
					Success
				</Button>
				<Button
					kind="tonal"
					onClick={() => showErrorToast(appStrings.somethingWentWrong)}
				>
					Failure
				</Button>
				<Button
					kind="tonal"
					onClick={() => showAppDialog(<ProgressRing value={0.4} label="" />)}
				>
					Bare dialog
				</Button>
				<Button
					kind="tonal"
					onClick={() => layers.show({ kind: "screen", content: <Page /> })}
				>
					Page
				</Button>
			</Line>
		</Section>
	);
}

function Page() {
	return (
		<AppScreenScaffold
			bar={<TopBar title={appStrings.profileSettings} />}
			narrow
		>
			{tools.concat(tools, tools).map((tool, index) => (
				<ListRow
					// biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
					key={index}
					icon={tool}
					title={tool}
					leads
					onClick={() => {}}
				/>
			))}
		</AppScreenScaffold>
	);
}
