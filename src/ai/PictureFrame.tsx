import type { CSSProperties, ReactNode } from "react";
import styles from "./PictureFrame.module.css";

interface PictureFrameProps {
	/** Width by height. */
	shape: number;
	children: ReactNode;
}

/** As large as there is room for a picture of this shape; what is in it covers it. */
export function PictureFrame({ shape, children }: PictureFrameProps) {
	return (
		<div className={styles.view}>
			<div
				className={styles.frame}
				style={{ "--shape": shape } as CSSProperties}
			>
				{children}
			</div>
		</div>
	);
}
