import type { ReactNode } from "react";
import { MediaView } from "../../media/view/MediaView.tsx";
import { dismissOverlayPanel } from "../../ui/overlay/overlayPanel.ts";
import { Banner } from "./Banner.tsx";
import styles from "./NewsBanner.module.css";

interface NewsBannerProps {
	news: string;
	/** The path of a picture or a film of what it is about, once there is one; a tap on it leads there. */
	picture: string | undefined;
	/** What that tap is called. */
	label: string;
	onOpen: () => void;
	/** A further way, in words. */
	children?: ReactNode;
}

/** Tells of something that has come about without the user. Any tap on it ends it. */
export function NewsBanner({
	news,
	picture,
	label,
	onOpen,
	children,
}: NewsBannerProps) {
	return (
		<Banner
			picture={
				<button
					type="button"
					className={styles.picture}
					aria-label={label}
					onClick={() => {
						dismissOverlayPanel();
						onOpen();
					}}
				>
					{picture && <MediaView path={picture} video={{ paused: true }} />}
				</button>
			}
			onClose={dismissOverlayPanel}
		>
			<strong>{news}</strong>
			{children}
		</Banner>
	);
}
