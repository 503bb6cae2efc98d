import { useEffect, useLayoutEffect, useRef } from "react";
import { appLocale } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../components/IconButton.tsx";
import { useValue } from "../useNotifier.ts";
import { takeFocus } from "./focus.ts";
import { inLanguage } from "./inLanguage.ts";
import styles from "./LayerView.module.css";
import type { Layer } from "./layerStack.ts";
import { ScreenBoundary } from "./ScreenBoundary.tsx";
import { useDragToClose } from "./useDragToClose.ts";
import { LayerContext } from "./useLayer.ts";

interface Props {
	layer: Layer;
	/** Another screen hides it. */
	covered: boolean;
	/** Nothing lies above it. */
	reachable: boolean;
}

/** The frame of one screen, dialog or sheet, with its way in and out. */
export function LayerView({ layer, covered, reachable }: Props) {
	const frame = useRef<HTMLDivElement>(null);
	const { kind, label, dismissible = true, barrierColor } = layer.options;
	const { isOpen } = layer;
	useValue(appLocale);
	const isModal = kind !== "screen";
	useDragToClose(frame, kind === "sheet" && dismissible, layer.close);

	useEffect(() => {
		if (isOpen) return;
		const ways = frame.current?.getAnimations().map(({ finished }) => finished);
		void Promise.allSettled(ways ?? []).then(() => layer.stack.gone(layer));
	}, [layer, isOpen]);

	useLayoutEffect(() => {
		const element = frame.current;
		if (!element || !isOpen) return;
		// Home is there before anybody has done anything.
		const isHome = layer.stack.first === layer;
		if (!label && !isHome) nameAfterHeading(element);
		if (isHome) return;
		return takeFocus(element, layer.opener);
	}, [layer, isOpen, label]);

	return (
		<LayerContext value={layer}>
			<div
				className={styles[kind]}
				data-from={layer.options.from}
				data-covered={covered || undefined}
				data-leaving={isOpen ? undefined : layer.exit}
				// A screen on its way out still catches the second of two taps on its back button.
				inert={isOpen ? !reachable : isModal}
			>
				{isModal && (
					// Escape does the same for keyboards.
					// biome-ignore lint/a11y/useKeyWithClickEvents: see above
					// biome-ignore lint/a11y/noStaticElementInteractions: see above
					<div
						className={styles.barrier}
						style={{ backgroundColor: barrierColor }}
						onClick={({ currentTarget }) => {
							// The second of two taps on what opened it comes while it still appears.
							const isNew = currentTarget.getAnimations().length > 0;
							if (dismissible && !isNew) layer.stack.back();
						}}
					/>
				)}
				<div
					ref={frame}
					className={styles.frame}
					inert={!isOpen}
					tabIndex={-1}
					{...(isModal
						? { role: "dialog", "aria-modal": true, "aria-label": label }
						: { role: "group", "aria-label": label })}
				>
					{kind === "sheet" && (
						<div className={styles.top}>
							<div className={styles.handle} />
							<IconButton
								icon="close"
								size={20}
								label={appStrings.close}
								className={styles.close}
								onClick={() => layer.stack.back()}
							/>
						</div>
					)}
					<ScreenBoundary
						close={layer.stack.first === layer ? undefined : layer.close}
					>
						{inLanguage(layer.content)}
					</ScreenBoundary>
				</div>
			</div>
		</LayerContext>
	);
}

function nameAfterHeading(element: HTMLElement): void {
	const headings = element.querySelectorAll("h1, h2, h3, [role=heading]");
	const heading = [...headings].find(({ textContent }) => textContent);
	if (!heading) return;
	heading.id ||= `heading-${crypto.randomUUID()}`;
	element.setAttribute("aria-labelledby", heading.id);
}
