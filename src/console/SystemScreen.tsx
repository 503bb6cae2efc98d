/*
 * Gathers facts about the app, the device and its user into cards that can be copied and mostly
 * shared. The version and device text are there at once, the account follows its notifier, and
 * storage and notification address are asked for through useAnswer. InfoCard shows its absent text
 * as long as a value is missing, so a pending answer and a failed one look alike.
 */
import { useEffect, useState } from "react";
import { version } from "../../package.json";
import { currentAccount } from "../backend/account/account.ts";
import { Button } from "../ui/components/Button.tsx";
import { formatFileSize } from "../ui/formatFileSize.ts";
import { useValue } from "../ui/useNotifier.ts";
import page from "./ConsolePage.module.css";
import { ConsolePage } from "./ConsolePage.tsx";
import { copyText, shareText } from "./handOut.ts";

/** What one has to know of a phone to understand a fault on it. */
export function SystemScreen() {
	const account = useValue(currentAccount);
	// useAnswer asks again whenever it gets another function. These two stand at the top of the
	// module and stay the same; one written inline would be new on every render.
	const storage = useAnswer(storageText);
	const noticeAddress = useAnswer(readNoticeAddress);
	return (
		<ConsolePage title="System Information">
			<div className={page.content}>
				<InfoCard label="App Version" value={version} />
				<InfoCard label="Device Information" value={deviceText()} />
				<InfoCard
					label="User Information"
					value={
						account &&
						`UID: ${account.id}\nEmail: ${account.isAnonymous ? "N/A" : account.email}`
					}
					absent="User not logged in"
				/>
				<InfoCard label="Storage" value={storage} />
				<InfoCard label="Notification Address" value={noticeAddress} isSecret />
			</div>
		</ConsolePage>
	);
}

interface InfoCardProps {
	label: string;
	/**
	 * An empty string counts as missing, just like undefined.
	 */
	value: string | undefined;
	absent?: string;
	/** Whoever has it can act for the user: only its ends are shown, and it isn't shared. */
	isSecret?: boolean;
}

function InfoCard({
	label,
	value,
	absent = `${label} not available`,
	isSecret,
}: InfoCardProps) {
	// A secret value shows its first 12 and last 4 characters, so 100 characters shrink to 17 with
	// the ellipsis. Copy still takes the whole value.
	return (
		<section className={`${page.card} ${page.padded}`}>
			<h2>{label}</h2>
			{value ? (
				<>
					<p className={page.value}>
						{isSecret ? `${value.slice(0, 12)}…${value.slice(-4)}` : value}
					</p>
					<div className={page.buttons}>
						<Button icon="copy" onClick={() => copyText(value)}>
							Copy
						</Button>
						{!isSecret && (
							<Button
								kind="outlined"
								icon="share"
								onClick={() => shareText(`${label}.txt`, `${label}: ${value}`)}
							>
								Share
							</Button>
						)}
					</div>
				</>
			) : (
				<p style={{ color: "var(--error)" }}>{absent}</p>
			)}
		</section>
	);
}

/** What `ask` answers; nothing until then, and when it fails. */
function useAnswer(ask: () => Promise<string | undefined>): string | undefined {
	const [answer, setAnswer] = useState<string>();
	// An effect may return only a cleanup function, so void drops the promise. The empty second
	// handler leaves a failed answer undefined.
	useEffect(() => void ask().then(setAnswer, () => {}), [ask]);
	return answer;
}

function deviceText(): string {
	const { userAgent, hardwareConcurrency, language } = navigator;
	// Measures the window in CSS pixels, followed by the device pixels for each: "390 × 844 at 3".
	const screen = `${innerWidth} × ${innerHeight} at ${devicePixelRatio}`;
	return `${userAgent}\nScreen: ${screen}\nProcessors: ${hardwareConcurrency}\nLanguage: ${language}`;
}

async function storageText(): Promise<string> {
	// The browser may leave out either number, which then counts as 0.
	const { usage = 0, quota = 0 } = await navigator.storage.estimate();
	const isKept = await navigator.storage.persisted();
	return `${formatFileSize(usage)} of ${formatFileSize(quota)} used\n${isKept ? "Kept until the user deletes it" : "The browser may delete it when room is short"}`;
}

async function readNoticeAddress(): Promise<string | undefined> {
	// Each ?. stands for something that may be lacking: support for service workers, a
	// registration, a subscription. Any gap ends in undefined and so in the card's absent text.
	const worker = await navigator.serviceWorker?.getRegistration();
	const subscription = await worker?.pushManager.getSubscription();
	return subscription?.endpoint;
}
