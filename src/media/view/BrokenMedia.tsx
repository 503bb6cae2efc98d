import { useEffect, useEffectEvent, useRef } from "react";
import { classNames } from "../../ui/components/classNames.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import { useIsUncovered } from "../../ui/overlay/useLayer.ts";
import styles from "./MediaView.module.css";

interface BrokenMediaProps {
	alt: string;
	className?: string;
	/** It had left the screen and is back, or the connection is: what failed may load now. */
	onReturn: () => void;
}

/** In place of a picture or video that could not be loaded. */
export function BrokenMedia({ alt, className, onReturn }: BrokenMediaProps) {
	const place = useRef<HTMLSpanElement>(null);
	const wasAway = useRef(false);
	const isUncovered = useIsUncovered();
	const returned = useEffectEvent(onReturn);
	useEffect(() => {
		if (!place.current || !isUncovered) return;
		const observer = new IntersectionObserver((entries) => {
			const isSeen = entries.at(-1)?.isIntersecting;
			if (isSeen && wasAway.current) returned();
			wasAway.current = !isSeen;
		});
		observer.observe(place.current);
		return () => {
			observer.disconnect();
			wasAway.current = true;
		};
	}, [isUncovered]);
	useEffect(() => {
		const retry = () => returned();
		addEventListener("online", retry);
		return () => removeEventListener("online", retry);
	}, []);
	return (
		<span
			ref={place}
			className={classNames(styles.media, styles.broken, className)}
		>
			<Icon name="brokenImage" size={32} label={alt || undefined} />
		</span>
	);
}
