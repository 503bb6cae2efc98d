import type { ReactNode } from "react";
import { AppScreenScaffold } from "../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../ui/screen/TopBar.tsx";
import styles from "./ConsolePage.module.css";

interface ConsolePageProps {
	title: string;
	onBack?: () => void;
	/** The bar's own buttons. */
	actions?: ReactNode;
	/** Stays in sight while the page scrolls. */
	tools?: ReactNode;
	children: ReactNode;
}

/** The frame of the console's pages. */
export function ConsolePage({
	title,
	onBack,
	actions,
	tools,
	children,
}: ConsolePageProps) {
	return (
		<div className={styles.console} lang="en" dir="ltr">
			<AppScreenScaffold
				tintedBar
				bar={
					<>
						<TopBar title={title} onBack={onBack}>
							{actions}
						</TopBar>
						{tools}
					</>
				}
			>
				{children}
			</AppScreenScaffold>
		</div>
	);
}
