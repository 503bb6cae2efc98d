import { useState } from "react";
import type { PhotoEdit } from "../../../../../engine/photo/photoEdit.ts";
import type { JobRoute } from "../../../../../protocol/jobs.ts";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { CatalogChoice } from "../../../../content/catalog/catalogChoice.ts";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import { PriceButton } from "../../../../jobs/PriceButton.tsx";
import { whoDoes } from "../../../../jobs/whoDoes.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { MediaView } from "../../../../media/view/MediaView.tsx";
import { madeResults } from "../../serverJobs/madeResults.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import styles from "./PresetPanel.module.css";
import { type Preset, presetOf } from "./preset.ts";
import { useAsking } from "./useAsking.ts";

interface PresetPanelProps {
	/** What is chosen here, for screen readers. */
	label: string;
	route: JobRoute;
	/** The folder of its catalog (see `content/presets`). */
	catalog: string;
	/** Whom of several people in the photo it is for. */
	whom?: string;
	/** The only ones that the phone makes, where it can't make all. */
	own?: ReadonlySet<string>;
	/**
	 * What the phone makes of the photo, where it does this work itself: shown at once. Whoever
	 * takes long for it asks `session.work`.
	 */
	edit?: (
		preset: Preset,
		signal: AbortSignal,
	) => PhotoEdit | undefined | Promise<PhotoEdit | undefined>;
	/** Has the server make it (see `askForPhoto`). */
	ask?: (preset: Preset) => Promise<PhotoEdit | undefined>;
}

/**
 * Looks for the photo, each of which is a wish that somebody fulfils: the phone at once, or the
 * server once the user has seen what it costs. What has been made is shown again as long as the
 * photo is open.
 */
export function PresetPanel({
	label,
	route,
	catalog,
	whom = "",
	own,
	edit,
	ask,
}: PresetPanelProps) {
	const session = usePhotoSession();
	const [choice] = useState(() => new CatalogChoice());
	const [chosen, setChosen] = useState<Preset>();
	const [isMade, setMade] = useState(false);
	const made = madeResults(session, route, whom);
	const isServed = whoDoes(route) === "server";
	const isPhones = ({ id }: Preset) => own?.has(id) ?? !isServed;
	const show = (preset: Preset | undefined, result?: PhotoEdit) => {
		if (preset && result) made.set(preset.id, result);
		setChosen(preset);
		setMade(result !== undefined);
		session.tryEdit(result);
	};
	const wish = chosen && !isPhones(chosen) && !isMade ? chosen : undefined;
	const asking = useAsking(
		wish &&
			(async () => {
				const result = await ask?.(wish);
				if (result) show(wish, result);
			}),
		() => choice.whenChosen(),
	);
	return (
		<div className={styles.panel}>
			{wish && (
				<div className={styles.wish}>
					<span className={styles.picture}>
						<MediaView path={wish.picture} />
					</span>
					<span className={styles.name} dir="auto">
						{wish.name}
					</span>
					<PriceButton
						label={appStrings.tryNow}
						route={route}
						disabled={asking.isAsking}
						onClick={asking.ask}
					/>
				</div>
			)}
			<div
				className={styles.presets}
				inert={asking.isAsking && wish !== undefined}
			>
				<CatalogPanel
					choice={choice}
					label={label}
					path={`packages/gui_editor/assets/${catalog}/config.json`}
					found={own && !isServed ? (item) => own.has(itemId(item)) : undefined}
					chosen={chosen?.id}
					onChoose={async (item, signal) => {
						const preset = item && presetOf(item);
						const known = preset && made.get(preset.id);
						const isOwn = preset && isPhones(preset);
						const result =
							known ?? (isOwn ? await edit?.(preset, signal) : undefined);
						if (signal.aborted) return;
						// What the phone could not do, as the user has heard, is not chosen.
						show(isOwn && !result ? undefined : preset, result);
					}}
				/>
			</div>
		</div>
	);
}
