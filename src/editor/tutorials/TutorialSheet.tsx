import {
	useEffect,
	useEffectEvent,
	useLayoutEffect,
	useRef,
	useState,
} from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { AutoFitText } from "../../ui/components/AutoFitText.tsx";
import { Button } from "../../ui/components/Button.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import type { IconName } from "../../ui/icons/drawings.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { iconLabelOf } from "../../ui/icons/iconLabels.ts";
import { DialogFrame } from "../../ui/overlay/DialogFrame.tsx";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { TutorialFilm } from "./TutorialFilm.tsx";
import styles from "./TutorialSheet.module.css";
import { filmOf, type Tutorial } from "./tutorials.ts";

interface TutorialPage {
	tutorial: Tutorial;
	/** Its tool's. */
	icon: IconName;
}

interface TutorialSheetProps {
	pages: readonly TutorialPage[];
	/** The page to begin with. */
	first: number;
}

/** Films about tools, one a page: what a finger does, and what comes of it. */
export function TutorialSheet({ pages, first }: TutorialSheetProps) {
	const { close } = useLayer();
	const pager = useRef<HTMLDivElement>(null);
	const [shown, setShown] = useState(first);
	/** Where a button leads, until the pager is there. */
	const target = useRef<number>(undefined);

	const scrollTo = (page: number, behavior: ScrollBehavior) => {
		const element = pager.current?.children[page];
		// Counts from the first page, also where pages follow to the left.
		if (element instanceof HTMLElement)
			pager.current?.scrollTo({ left: element.offsetLeft, behavior });
	};
	const turn = (by: number) => {
		const next = shown + by;
		if (!pages[next]) return;
		target.current = next;
		setShown(next);
		scrollTo(next, "smooth");
	};
	const begin = useEffectEvent(() => scrollTo(first, "instant"));
	useLayoutEffect(() => begin(), []);

	const press = useEffectEvent(({ key }: KeyboardEvent) => {
		const isRightToLeft = pager.current?.matches(":dir(rtl)");
		if (key === "ArrowRight") turn(isRightToLeft ? -1 : 1);
		if (key === "ArrowLeft") turn(isRightToLeft ? 1 : -1);
	});
	useEffect(() => {
		window.addEventListener("keydown", press);
		return () => window.removeEventListener("keydown", press);
	}, []);

	const page = pages[shown];
	return (
		<DialogFrame width={320}>
			<div className={styles.sheet}>
				<IconButton
					icon="close"
					size={20}
					label={appStrings.close}
					className={styles.close}
					onClick={() => close()}
				/>
				<header className={styles.header}>
					{page && <Icon name={page.icon} size={32} />}
					<h2>
						<AutoFitText mode="fit" className={styles.title}>
							{page ? titleOf(page) : appStrings.tutorial}
						</AutoFitText>
					</h2>
				</header>
				<p>
					<AutoFitText mode="fit" className={styles.hint}>
						{appStrings.learnAboutFeature}
					</AutoFitText>
				</p>
				<div
					ref={pager}
					className={styles.pager}
					onPointerDown={() => {
						target.current = undefined;
					}}
					onScroll={({ currentTarget: { scrollLeft, clientWidth } }) => {
						const at = Math.round(Math.abs(scrollLeft) / clientWidth);
						if (at === target.current) target.current = undefined;
						if (target.current === undefined) setShown(at);
					}}
				>
					{pages.map(({ tutorial }, at) => (
						<div key={tutorial.name} inert={at !== shown}>
							{Math.abs(at - shown) < 2 && (
								<TutorialFilm path={filmOf(tutorial)} isShown={at === shown} />
							)}
						</div>
					))}
				</div>
				{pages.length > 1 && (
					<p className={styles.count} aria-live="polite">
						<bdi>
							{shown + 1} / {pages.length}
						</bdi>
					</p>
				)}
				<div className={styles.buttons}>
					<Button
						kind="tonal"
						size="small"
						disabled={shown === 0}
						onClick={() => turn(-1)}
					>
						{appStrings.previous}
					</Button>
					<Button
						size="small"
						disabled={shown === pages.length - 1}
						onClick={() => turn(1)}
					>
						{appStrings.next}
					</Button>
				</div>
			</div>
		</DialogFrame>
	);
}

/** The tool's own caption, and that of the button that the film is about. */
function titleOf({ icon, tutorial: { part } }: TutorialPage): string {
	const name = iconLabelOf(icon);
	return part ? `${name} · ${iconLabelOf(part)}` : name;
}
