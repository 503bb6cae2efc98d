import type { ReactNode } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { Button } from "../ui/components/Button.tsx";
import styles from "./HomeSection.module.css";

interface HomeSectionProps {
	title: string;
	/** Leads to all of it. */
	onSeeAll: () => void;
	children: ReactNode;
}

/** One of the things that home shows some of. */
export const HomeSection = ({
	title,
	onSeeAll,
	children,
}: HomeSectionProps) => (
	<section className={styles.section} aria-label={title}>
		<header>
			<h2>{title}</h2>
			<Button kind="plain" size="small" onClick={onSeeAll}>
				{appStrings.seeAll}
			</Button>
		</header>
		{children}
	</section>
);
