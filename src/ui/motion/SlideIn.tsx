import { type ReactNode, useEffect, useRef, useState } from "react";
import { classNames } from "../components/classNames.ts";
import styles from "./SlideIn.module.css";

interface SlideInProps {
	/** A new one brings the new content in while the old one leaves. */
	id: string | number;
	from?: "below" | "start";
	/** Its place opens up as it comes. */
	grow?: boolean;
	children: ReactNode;
}

/** How panels and rows of tools come and change. */
export function SlideIn({ id, from = "below", grow, children }: SlideInProps) {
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
		<div
			className={classNames(styles.stage, styles[from], grow && styles.grow)}
		>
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
