import type { CSSProperties, ReactNode } from "react";
import styles from "./ToolPanel.module.css";

interface ToolPanelProps {
	children: ReactNode;
	/** In pixels; as high as its content when absent. */
	height?: number;
	landscapeWidth?: number;
}

/** Where tools put their controls: a sheet along the lower edge in portrait, a box in landscape. */
export function ToolPanel({
	children,
	height,
	landscapeWidth = 320,
}: ToolPanelProps) {
	return (
		<div
			className={styles.panel}
			style={
				{
					"--panel-height": height ? `${height}px` : "auto",
					"--panel-width": `${landscapeWidth}px`,
				} as CSSProperties
			}
		>
			{children}
		</div>
	);
}
