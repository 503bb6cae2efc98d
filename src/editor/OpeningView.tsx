import { type ReactNode, useLayoutEffect, useRef } from "react";
import { MediaView } from "../media/view/MediaView.tsx";
import { classNames } from "../ui/components/classNames.ts";
import { Spinner } from "../ui/components/Spinner.tsx";
import { firstSights } from "./firstSights.ts";
import styles from "./OpeningView.module.css";

interface OpeningViewProps {
	projectFolder: string;
	/** A picture that stands for the project, if there is one. */
	picture: string | undefined;
	className?: string;
	/** How far it is, where that is known. */
	progress?: ReactNode;
}

/** What there is to see of a project until the engine shows it. */
export function OpeningView({
	projectFolder,
	picture,
	className,
	progress,
}: OpeningViewProps) {
	const place = useRef<HTMLDivElement>(null);
	useLayoutEffect(() => {
		const sight = firstSights.get(projectFolder);
		if (!sight) return;
		place.current?.prepend(sight.element);
		return () => {
			firstSights.delete(projectFolder);
			sight.end();
		};
	}, [projectFolder]);
	return (
		<div
			ref={place}
			className={classNames(styles.opening, className)}
			data-opening
		>
			{picture && <MediaView path={picture} fit="contain" />}
			<div className={styles.spinner}>
				<Spinner size={32} />
				{progress}
			</div>
		</div>
	);
}
