/*
 * Shows a film or photo in a chosen style and makes lasting versions of it. The choice of style
 * and part decides the rest at each render: a style with a prompt goes through ask, which starts a
 * job, one without through draw, which works it out while the user waits. draw then reads the
 * project again; what a job made turns up through the watched folder. A result that fits the
 * choice replaces both the preview and the apply button. Nothing is shown until the project has
 * been read.
 */
import { useEffect, useState } from "react";
import { readAppFileString } from "../../backend/storage/storageFiles.ts";
import { CatalogPanel } from "../../content/catalog/CatalogPanel.tsx";
import { itemFiles, itemId } from "../../content/catalog/catalogItem.ts";
import { pickSections } from "../../content/catalog/readCatalog.ts";
import { useCatalog } from "../../content/catalog/useCatalog.ts";
import {
	newResultPath,
	noteResult,
	type Part,
	readStyleProject,
	type StyleProject,
	type StyleResult,
} from "../../home/styles/styleProject.ts";
import { wishRoute } from "../../home/styles/useStyles.ts";
import { Price } from "../../jobs/Price.tsx";
import { startJob } from "../../jobs/startJob.ts";
import { storedJobs } from "../../jobs/storedJobs.ts";
import { whoDoes } from "../../jobs/whoDoes.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { makeSavedCard } from "../../media/gallery/savedCard.ts";
import {
	askedSections,
	drawnSections,
	pastSection,
	restyleMedia,
	styleCatalog,
} from "../../media/style/restyleMedia.ts";
import { keepWish } from "../../media/style/savedFilters.ts";
import { MediaView } from "../../media/view/MediaView.tsx";
import { watchLocalFolder } from "../../platform/files/localFolders.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { Button } from "../../ui/components/Button.tsx";
import { useIsUncovered } from "../../ui/overlay/useLayer.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { useLogScreen } from "../../ui/screen/useLogScreen.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { AiScreen } from "../AiScreen.tsx";
import { PictureFrame } from "../PictureFrame.tsx";
import { ResultButtons } from "../ResultButtons.tsx";
import { useMaking } from "../useMaking.ts";
import { WorkingSign } from "../WorkingSign.tsx";
import { OwnWishes } from "./OwnWishes.tsx";
import { PartSlider } from "./PartSlider.tsx";
import { ResultPager } from "./ResultPager.tsx";
import { StyledMedia } from "./StyledMedia.tsx";
import styles from "./StyleProjectScreen.module.css";
import { useSwipe } from "./useSwipe.ts";

interface StyleProjectArguments {
	projectFolder: string;
	/** Seen first. */
	style?: string;
}

/** A film or photo of the user's in one style after the other, to be kept in those that they like. */
export default function StyleProjectScreen({
	projectFolder,
	style,
}: StyleProjectArguments) {
	const [project, setProject] = useState<StyleProject>();
	const [chosen, setChosen] = useState(style);
	const [chosenPart, setPart] = useState<Part>();
	/** The path of a result that the user has turned back to. */
	const [turnedTo, setTurnedTo] = useState<string>();
	const [shader, setShader] = useState<string>();
	const [shape, setShape] = useState(1);
	const { progress, make } = useMaking();
	const [isAsking, setIsAsking] = useState(false);
	const jobs = useValue(storedJobs);
	const isUncovered = useIsUncovered();
	// If nobody can do wishes, the prompt sections and the user's own wishes are left out and only
	// drawn styles remain.
	const canWish = !!whoDoes(wishRoute);
	const sections = canWish
		? [...drawnSections, ...askedSections]
		: drawnSections;
	const { catalog } = useCatalog(styleCatalog, undefined);
	const itemsOf = (names: readonly string[]) =>
		typeof catalog === "object"
			? pickSections(catalog.sections, names).flatMap(({ items }) => items)
			: [];
	const items = itemsOf(sections);

	useLogScreen("aivid_result");
	// biome-ignore lint/correctness/useExhaustiveDependencies: only what it opens with
	useEffect(() => {
		void readStyleProject(projectFolder).then((project) => {
			const last = project?.results.at(-1);
			// Opened without a style, the page takes up the last result's style and part; a style
			// that was asked for is left alone.
			if (!style) setChosen(last?.style);
			if (!style) setPart(last?.part);
			setProject(project);
		});
	}, [projectFolder]);

	// What a model finished while the page was open, or in another tab.
	useEffect(
		() =>
			watchLocalFolder(`${projectFolder}proc/`, () => {
				// Here only the project is renewed; the user's style and part stay as chosen.
				void readStyleProject(projectFolder).then(setProject);
			}),
		[projectFolder],
	);

	// pastSection is searched too, though the panel isn't given it, so that a result's style from
	// there is not mistaken for a prompt of the user's own.
	const found = itemsOf([...sections, pastSection]).find(
		(item) => itemId(item) === chosen,
	);
	// chosen holds either a catalog id or a prompt in the user's words; what no item matches
	// counts as the latter.
	const ownWish = canWish && chosen && !found ? chosen : undefined;
	const item = found ?? (ownWish ? undefined : items[0]);
	const wish = ownWish ?? item?.prompt?.en;
	const file = item && !wish ? itemFiles(item)[0] : undefined;
	useEffect(() => {
		if (!file) return setShader(undefined);
		// A slow read for an earlier style may end after a later one; the cleanup makes it lose
		// its say.
		let isWanted = true;
		readAppFileString(file).then(
			(shader) => isWanted && setShader(shader),
			(error) => logWarning("A style can't be read", error),
		);
		return () => {
			isWanted = false;
		};
	}, [file]);

	const swipe = useSwipe((way) => {
		const at = (item ? items.indexOf(item) : 0) + way;
		// Goes round at both ends: with 10 items, one back from 0 gives -1 and so item 9.
		const next = items[(at + items.length) % items.length];
		if (next && !isWorking) choose(itemId(next));
	});
	const choose = (style: string) => {
		setChosen(style);
		// A result turned back to would otherwise win over the new choice.
		setTurnedTo(undefined);
	};
	const choosePart = (part: Part | undefined) => {
		setPart(part);
		setTurnedTo(undefined);
	};
	const turnTo = ({ style, part, path }: StyleResult) => {
		setChosen(style);
		setPart(part);
		setTurnedTo(path);
	};
	const id = item ? itemId(item) : ownWish;
	if (!project || !id) return null;

	const { source, durationSec, results } = project;
	// With a prompt, a film of 20 seconds without a chosen part gives [0, 8]; one of 6 seconds
	// gives [0, 6], which counts as whole and leaves part undefined. A photo without a part is
	// counted as 5 seconds.
	const wanted =
		wish && durationSec !== undefined
			? shortened(chosenPart ?? [0, durationSec])
			: chosenPart;
	const part = isWhole(wanted, durationSec) ? undefined : wanted;
	const filmedSec = durationSec === undefined ? photoSec : undefined;
	const seconds = part ? part[1] - part[0] : (durationSec ?? filmedSec);
	// The one turned back to comes first, then the last of this style and part. Parts are arrays,
	// equal only by identity, so their text is compared: [0, 8] becomes "0,8".
	const result =
		results.find(({ path }) => path === turnedTo) ??
		results.findLast(
			(result) => result.style === id && `${result.part}` === `${part}`,
		);
	const isWorking = progress !== undefined;
	// Nobody pays the same twice.
	const isOrdered = jobs.some(
		({ owner, state }) =>
			owner?.kind === "style" &&
			owner.projectFolder === projectFolder &&
			owner.style === id &&
			`${owner.part}` === `${part}` &&
			state !== "failed" &&
			state !== "unwanted",
	);

	const draw = async () => {
		const path = newResultPath(project);
		const isMade = await make(async ({ signal, onProgress }) => {
			await restyleMedia({
				from: source,
				to: path,
				style: file ?? "",
				part,
				signal,
				onProgress,
			});
			// Noted only when the film or photo is finished, so a run that fails on the way adds
			// no entry.
			await noteResult(projectFolder, { path, style: id, part });
			return true;
		});
		if (!isMade) return;
		void makeSavedCard(path);
		// The new entry is what makes result match, and so brings up the finished version and its
		// buttons.
		setProject(await readStyleProject(projectFolder));
	};
	const ask = async (prompt: string) => {
		setIsAsking(true);
		await processUi(async () => {
			// owner carries the folder, style and part that isOrdered compares, which keeps the
			// button busy after isAsking has ended. A failed or unwanted job lets it be tapped
			// again.
			const job = await startJob({
				feature: "aiVideoEdit",
				route: wishRoute,
				files: { video: { path: source, part, filmedSec } },
				options: { prompt },
				seconds,
				owner: { kind: "style", projectFolder, style: id, part },
			});
			// Kept once the job has started, and not for prompts that came from the catalog.
			if (job && ownWish) await keepWish(ownWish);
		});
		setIsAsking(false);
	};
	const edit = () =>
		processUi(async () => {
			const { goOnInEditor } = await import("./goOnInEditor.ts");
			if (result) await goOnInEditor(project, result);
		});
	return (
		<AiScreen
			feature="aiVideoEdit"
			title={appStrings.styles}
			panel={
				<div className={styles.panel} inert={isWorking}>
					{durationSec !== undefined && (
						<PartSlider
							seconds={durationSec}
							value={part ?? [0, durationSec]}
							longestSec={wish ? longestWishSec : undefined}
							onChange={choosePart}
						/>
					)}
					<div className={styles.choices}>
						<CatalogPanel
							label={appStrings.styles}
							path={styleCatalog}
							sections={sections}
							found={all}
							chosen={id}
							hasNone={false}
							tileSize={{ width: 72 }}
							onChoose={(item) => item && choose(itemId(item))}
						/>
					</div>
					{canWish && <OwnWishes chosen={ownWish} onChoose={choose} />}
					{result ? (
						<ResultButtons
							kind="aiVideoFilter"
							path={result.path}
							onEdit={edit}
						/>
					) : (
						<Button
							size="large"
							wide
							busy={isWorking || isAsking || isOrdered}
							onClick={() => (wish ? ask(wish) : draw())}
						>
							{appStrings.apply}
							{wish && <Price route={wishRoute} seconds={seconds} />}
						</Button>
					)}
				</div>
			}
		>
			<PictureFrame shape={shape}>
				<div className={styles.stage} {...swipe}>
					{result && isUncovered ? (
						<MediaView
							key={result.path}
							path={result.path}
							onShape={setShape}
						/>
					) : (
						<StyledMedia
							path={source}
							shader={shader}
							part={part}
							isResting={isWorking || !isUncovered}
							onShape={setShape}
						/>
					)}
				</div>
				{!isWorking && (
					<ResultPager results={results} shown={result} onTurn={turnTo} />
				)}
				{isWorking && <WorkingSign progress={progress} />}
			</PictureFrame>
		</AiScreen>
	);
}

/** Models film no more at once. */
const longestWishSec = 8;
/** A photo comes to life for so long. */
const photoSec = 5;

/**
 * The start holds and the end gives way: [3, 15] becomes [3, 11], while [3, 9] stays.
 */
const shortened = ([fromSec, toSec]: Part): Part => [
	fromSec,
	Math.min(toSec, fromSec + longestWishSec),
];

const all = () => true;

/**
 * The slider's shares need not come back as exact seconds, so 0.05 is let go at each end: [0.02,
 * 9.97] is the whole of 10 seconds.
 */
const isWhole = (part: Part | undefined, seconds = 0) =>
	!part || (part[0] < 0.05 && part[1] > seconds - 0.05);
