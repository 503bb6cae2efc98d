import { Component, type ReactNode } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../components/Button.tsx";
import styles from "./ScreenBoundary.module.css";

interface Props {
	/** Closes what failed; without it the page is loaded again. */
	close: (() => void) | undefined;
	children: ReactNode;
}

/** Keeps a failure within the screen or dialog it happened in. */
export class ScreenBoundary extends Component<Props, { failed: boolean }> {
	override state = { failed: false };

	static getDerivedStateFromError() {
		return { failed: true };
	}

	override render() {
		if (!this.state.failed) return this.props.children;
		const { close } = this.props;
		return (
			<div className={styles.failed} role="alert">
				<p>{appStrings.somethingWentWrong}</p>
				<Button kind="tonal" onClick={close ?? (() => location.reload())}>
					{close ? appStrings.close : appStrings.retry}
				</Button>
			</div>
		);
	}
}
