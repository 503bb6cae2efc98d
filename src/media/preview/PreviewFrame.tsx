import type { CSSProperties, ReactNode } from "react";
import { Spinner } from "../../ui/components/Spinner.tsx";
import { PreviewCanvas } from "./PreviewCanvas.tsx";
import styles from "./PreviewFrame.module.css";

interface PreviewFrameProps {
	/** The size of the video; only its proportions count. */
	width?: number;
	height?: number;
	/** What the engine is doing to the picture, which is veiled meanwhile. */
	busy?: string;
	/** Over the picture, as large as it. */
	children?: ReactNode;
}

/** The engine's picture in its proportions, as large as the space allows. */
export function PreviewFrame({
	width = 1080,
	height = 1920,
	busy,
	children,
}: PreviewFrameProps) {
	const ratio = height > 0 && width > 0 ? width / height : 0.5625;
	return (
		<div className={styles.space}>
			<div className={styles.room}>
				<div
					className={styles.frame}
					style={{ "--ratio": ratio } as CSSProperties}
				>
					<PreviewCanvas />
					{children}
					{busy && (
						<div className={styles.veil}>
							<Spinner size={32} label={busy} />
						</div>
					)}
				</div>
			</div>
		</div>
	);
}
