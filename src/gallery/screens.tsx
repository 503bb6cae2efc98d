import { useState } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { PreviewFrame } from "../media/preview/PreviewFrame.tsx";
import { MediaView } from "../media/view/MediaView.tsx";
import { AutoFitText } from "../ui/components/AutoFitText.tsx";
import { Button } from "../ui/components/Button.tsx";
import { DarkModeToggle } from "../ui/components/DarkModeToggle.tsx";
import { EmptyState } from "../ui/components/EmptyState.tsx";
import { IconButton } from "../ui/components/IconButton.tsx";
import { ListRow } from "../ui/components/ListRow.tsx";
import { Logo } from "../ui/components/Logo.tsx";
import { ProgressRing } from "../ui/components/ProgressRing.tsx";
import { Slider } from "../ui/components/Slider.tsx";
import { Strip } from "../ui/components/Strip.tsx";
import { Tabs } from "../ui/components/Tabs.tsx";
import { ToolIconButton } from "../ui/components/ToolIconButton.tsx";
import { SlideIn } from "../ui/motion/SlideIn.tsx";
import { showAppDialog, showSheet } from "../ui/overlay/dialogs.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import {
	showTextInputDialog,
	showTwoActionDialog,
} from "../ui/overlay/questions.tsx";
import { showErrorToast, showSuccessToast } from "../ui/overlay/toasts.ts";
import { AppScreenScaffold } from "../ui/screen/AppScreenScaffold.tsx";
import { SidePanelScreenScaffold } from "../ui/screen/SidePanelScreenScaffold.tsx";
import { ToolPanel } from "../ui/screen/ToolPanel.tsx";
import { TopBar } from "../ui/screen/TopBar.tsx";
import { ZoomableView } from "../ui/zoom/ZoomableView.tsx";
import styles from "./Gallery.module.css";
import { Line, Section } from "./Section.tsx";

const tools = [
	"editVideo",
	"audio",
	"text",
	"addSticker",
	"filters",
	"videoEffect",
	"speed",
	"colorize",
	"enhance2",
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
	const [panel, setPanel] = useState(0);
	const [dark, setDark] = useState(true);
	return (
		<Section title="Tools">
			<ToolStrip />
			<Line>
				<ToolIconButton icon="sculpt" layout="large" onClick={() => {}} />
				<ToolIconButton icon="makeup" layout="large" onClick={() => {}} />
				<ToolIconButton
					icon="enhance2"
					layout="large"
					disabled
					onClick={() => {}}
				/>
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
			<SlideIn id={panel}>
				<Line>
					<Button kind="tonal" onClick={() => setPanel(panel + 1)}>
						Panel {panel}
					</Button>
					<DarkModeToggle
						label={appStrings.darkMode}
						dark={dark}
						onChange={setDark}
					/>
					<Logo />
				</Line>
			</SlideIn>
			<div className={styles.narrowTexts}>
				<AutoFitText>A text that is cut when it is long</AutoFitText>
				<AutoFitText mode="slide">
					A text that slides when it is long
				</AutoFitText>
				<AutoFitText mode="fit">
					A text that shrinks when it is long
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
			<Slider label="Before and after" value={50} thumb="disc" format={null} />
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
				<Button
					kind="tonal"
					onClick={() => layers.show({ kind: "screen", content: <Editor /> })}
				>
					Tool screen
				</Button>
			</Line>
		</Section>
	);
}

function Page() {
	return (
		<AppScreenScaffold
			bar={
				<TopBar title={appStrings.profileSettings}>
					<IconButton icon="more" label={appStrings.more} />
				</TopBar>
			}
			hideBarOnScroll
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

function Editor() {
	return (
		<SidePanelScreenScaffold
			bar={
				<TopBar title={appStrings.filters}>
					<Button size="small">{appStrings.exportLabel}</Button>
				</TopBar>
			}
			panel={
				<ToolPanel>
					<div className={styles.toolPanel}>
						<Slider label={appStrings.intensity} value={70} />
						<ToolStrip />
					</div>
				</ToolPanel>
			}
		>
			<PreviewFrame />
		</SidePanelScreenScaffold>
	);
}
