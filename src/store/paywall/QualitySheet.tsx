import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { showSheet } from "../../ui/overlay/dialogs.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import styles from "./QualitySheet.module.css";

interface QualitySheetProps {
	/** What everybody has. */
	free: string;
	/** What comes with Pro, of what this picture or film can be. */
	paid: readonly string[];
}

type QualityAnswer = "continueReduced" | "upgrade";

/** Asks how sharp something shall be for whoever has no Pro; nothing when they leave it. */
export function askForQuality(
	qualities: QualitySheetProps,
): Promise<QualityAnswer | undefined> {
	return showSheet<QualityAnswer>(<QualitySheet {...qualities} />);
}

function QualitySheet({ free, paid }: QualitySheetProps) {
	const { close } = useLayer<QualityAnswer>();
	return (
		<div className={styles.sheet}>
			<h2>{appStrings.qualityTitle}</h2>
			<p>{appStrings.qualityBody}</p>
			<div className={styles.qualities}>
				<bdi className={styles.free}>{free}</bdi>
				<section>
					<h3>
						<Icon name="crownA" size={16} />
						{appStrings.qualityProOptions}
					</h3>
					{paid.map((quality) => (
						<bdi key={quality}>
							{quality}
							<Icon name="lock" size={14} />
						</bdi>
					))}
				</section>
			</div>
			<Button size="large" wide onClick={() => close("upgrade")}>
				{appStrings.upgrade}
			</Button>
			<Button
				kind="tonal"
				tone="neutral"
				size="large"
				wide
				onClick={() => close("continueReduced")}
			>
				{appStrings.continueReduced}
			</Button>
		</div>
	);
}
