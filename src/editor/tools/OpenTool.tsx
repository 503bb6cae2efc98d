import { type ReactNode, useLayoutEffect, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { CreditAmount } from "../../store/marks.tsx";
import { AutoFitText } from "../../ui/components/AutoFitText.tsx";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { iconLabelOf } from "../../ui/icons/iconLabels.ts";
import { openerNow, takeFocus } from "../../ui/overlay/focus.ts";
import { useBackCloses } from "../../ui/overlay/useLayer.ts";
import { ToolPanel } from "../../ui/screen/ToolPanel.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./OpenTool.module.css";
import { PriceOfTool } from "./PriceOfTool.tsx";
import { ToolWords } from "./ToolWords.tsx";
import type { PanelTool } from "./tool.ts";
import type { Toolbox } from "./toolbox.ts";
import { useUncoveredPicture } from "./useUncoveredPicture.ts";

interface OpenToolProps<E> {
	toolbox: Toolbox<E>;
	tool: PanelTool<E>;
	/** Stands beside its name. */
	help?: ReactNode;
}

/** The controls of an open tool, and the two ways out of it: drop the change, or keep it. */
export function OpenTool<E>({ toolbox, tool, help }: OpenToolProps<E>) {
	useBackCloses(true, () => toolbox.leave());
	const panel = useRef<HTMLElement>(null);
	useUncoveredPicture(panel, tool.hidesTimeline);
	const opener = useRef(openerNow());
	useLayoutEffect(() => {
		const element = panel.current as HTMLElement;
		const place = element.parentElement;
		// What the tool has made may have brought other buttons.
		return takeFocus(element, opener.current, () =>
			place?.querySelector("[role=toolbar] button:enabled"),
		);
	}, []);
	const isWorking = useValue(toolbox.isWorking);
	const price = useValue(toolbox.price);
	const name = tool.title?.() ?? tool.caption?.() ?? iconLabelOf(tool.icon);
	return (
		<section
			ref={panel}
			className={styles.tool}
			aria-label={name}
			tabIndex={-1}
		>
			<ToolPanel>
				<ToolWords toolbox={toolbox} />
				<div className={styles.controls}>
					<tool.Panel />
				</div>
				{tool.paidAs && <PriceOfTool toolbox={toolbox} tool={tool.paidAs} />}
				<div className={styles.ends}>
					<IconButton
						icon="cancel"
						label={appStrings.cancel}
						onClick={() => toolbox.cancel()}
					/>
					<div className={styles.name}>
						<h2>
							<AutoFitText mode="fit" lines={2}>
								{name}
							</AutoFitText>
						</h2>
						{help}
					</div>
					<div className={styles.keep}>
						{price > 0 && <CreditAmount credits={price} />}
						<IconButton
							icon="done"
							label={appStrings.apply}
							kind="filled"
							disabled={isWorking}
							onClick={() => toolbox.finish()}
						/>
					</div>
				</div>
			</ToolPanel>
		</section>
	);
}
