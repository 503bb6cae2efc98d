/*
 * Builds the columns of links as plain data on each render, then draws those that hold a link. A
 * link to one of the maker's addresses exists only when the remote config names it; pages inside
 * the app are listed without asking it, and the refund policy depends on `isSelling`. Both kinds
 * become the same pair of label and action, so the drawing needs no cases.
 */
import { getRemoteConfigString } from "../../backend/remoteConfig/remoteConfig.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { launchExternalUrl } from "../../platform/launchExternalUrl.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";
import { isSelling } from "../../store/plan/premium.ts";
import { openPage, pageTitle } from "../../ui/routes/openPage.ts";
import { useNotifier } from "../../ui/useNotifier.ts";
import styles from "./AboutSection.module.css";

type Link = readonly [label: string, open: () => void];

/** A page of the maker's, where the operator has named its address. */
function linkTo(
	label: string,
	key: Parameters<typeof getRemoteConfigString>[0],
): Link[] {
	const address = getRemoteConfigString(key, "");
	// A list of one or none, which the caller spreads: a link without an address leaves no gap
	// behind.
	return address ? [[label, () => launchExternalUrl(address)]] : [];
}

const linkToPage = (name: Parameters<typeof openPage>[0]): Link => [
	pageTitle(name),
	() => void openPage(name),
];

/** At home's end: who makes the app, and what holds for who uses it. */
export function AboutSection() {
	// The server's answer is kept there.
	useNotifier(runtimeStore);
	// Made anew on each render, so news from the store adds or drops links without any state here.
	const columns: [title: string, links: Link[]][] = [
		[
			appStrings.company,
			[
				...linkTo(appStrings.website, "websiteUrl"),
				...linkTo(appStrings.ourApps, "ourAppsUrl"),
				...linkTo(appStrings.careers, "careersUrl"),
				...linkTo(appStrings.contact, "contactUrl"),
				...linkTo(appStrings.about, "aboutUrl"),
			],
		],
		[
			appStrings.followUs,
			[
				...linkTo("Instagram", "instagramUrl"),
				...linkTo("X (Twitter)", "xUrl"),
				...linkTo("Linkedin", "linkedinUrl"),
			],
		],
		[
			appStrings.legal,
			[
				linkToPage("privacy-policy"),
				linkToPage("terms-of-use"),
				...(isSelling() ? [linkToPage("refund-policy")] : []),
			],
		],
	];
	// A column without links goes together with its heading. Titles and labels serve as keys, so
	// they must differ among their neighbours.
	return (
		<div className={styles.about}>
			{columns
				.filter(([, links]) => links.length)
				.map(([title, links]) => (
					<nav key={title} aria-label={title}>
						<h2>{title}</h2>
						{links.map(([label, open]) => (
							<button key={label} type="button" onClick={open}>
								{label}
							</button>
						))}
					</nav>
				))}
		</div>
	);
}
