import { useEffect, useRef } from "react";
import { getRemoteConfigString } from "../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { launchExternalUrl } from "../platform/launchExternalUrl.ts";
import { showPaywall } from "../store/paywall/showPaywall.tsx";
import { isSelling } from "../store/plan/premium.ts";
import {
	CreditsButton,
	ProButton,
	useOffersPro,
} from "../store/StoreButtons.tsx";
import { Button } from "../ui/components/Button.tsx";
import { IconButton } from "../ui/components/IconButton.tsx";
import { Logo } from "../ui/components/Logo.tsx";
import { processUi } from "../ui/process/processUi.ts";
import { navigateToRoute } from "../ui/routes/routes.tsx";
import { AccountButton } from "./AccountButton.tsx";
import styles from "./HomeBar.module.css";
import { showProjects } from "./projects/showProjects.tsx";

/** Above home: the settings, the app's name, and all of the user's projects. */
export function HomeBar() {
	const bar = useRef<HTMLElement>(null);
	const top = useRef<HTMLSpanElement>(null);
	useEffect(() => {
		if (!top.current) return;
		const observer = new IntersectionObserver(([entry]) =>
			bar.current?.classList.toggle(
				styles.covering as string,
				!entry?.isIntersecting,
			),
		);
		observer.observe(top.current);
		return () => observer.disconnect();
	}, []);
	// Where the maker shows them is for whoever runs the server to say.
	const apps = getRemoteConfigString("ourAppsUrl", "");
	const offersPro = useOffersPro();
	return (
		<>
			<span ref={top} className={styles.top} />
			<header
				ref={bar}
				className={styles.bar}
				data-full={offersPro || undefined}
			>
				<div className={styles.start}>
					<IconButton
						icon="menu"
						label={appStrings.settings}
						onClick={() => navigateToRoute("page_settings")}
					/>
					{/* Whatever else comes in later, it stays under the finger and keeps the focus. */}
					<IconButton
						icon="folder"
						label={appStrings.projects}
						onClick={() => showProjects()}
					/>
				</div>
				<h1>
					<Logo height={30} />
				</h1>
				<div className={styles.end}>
					{apps && (
						<span className={styles.wideOnly}>
							<Button
								kind="plain"
								tone="neutral"
								onClick={() => launchExternalUrl(apps)}
							>
								{appStrings.ourApps}
							</Button>
						</span>
					)}
					{isSelling() && (
						<span className={styles.wideOnly}>
							<Button
								kind="plain"
								tone="neutral"
								onClick={() =>
									processUi(() => showPaywall("plc_subscribe", "pricing_nav"))
								}
							>
								{appStrings.pricing}
							</Button>
						</span>
					)}
					<AccountButton />
					<CreditsButton />
					{offersPro && <ProButton />}
				</div>
			</header>
		</>
	);
}
