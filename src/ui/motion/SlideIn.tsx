import { type ReactNode, useEffect, useRef, useState } from "react";
import styles from "./SlideIn.module.css";

interface SlideInProps {
	/** A new one brings the new content in while the old one leaves. */
	id: string | number;
	children: ReactNode;
}

/** How panels and rows of tools come and change. */
export function SlideIn({ id, children }: SlideInProps) {
	const latest = useRef({ id, children });
	const [current, setCurrent] = useState(id);
	const [leaving, setLeaving] = useState<typeof latest.current>();
	if (current !== id) {
		setCurrent(id);
		setLeaving(latest.current);
	}
	useEffect(() => {
		latest.current = { id, children };
	});

	return (
		<div className={styles.stage}>
			{leaving && leaving.id !== id && (
				<div
					key={leaving.id}
					className={styles.leaving}
					inert
					onAnimationEnd={(event) => {
						if (event.target === event.currentTarget) setLeaving(undefined);
					}}
				>
					{leaving.children}
				</div>
			)}
			<div key={id}>{children}</div>
		</div>
	);
}
