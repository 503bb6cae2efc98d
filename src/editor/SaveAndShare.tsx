import { appStrings } from "../l10n/appStrings.ts";
import { saveResultToDevice } from "../media/gallery/saveResultToDevice.ts";
import {
	canShareMedia,
	shareMediaFile,
} from "../media/gallery/shareMediaFile.ts";
import { logAnalyticsEvent } from "../platform/analytics/logAnalyticsEvent.ts";
import { Button } from "../ui/components/Button.tsx";

interface SaveAndShareProps {
	type: "edit" | "videoEdit";
	/** The finished photo or film. */
	path: string;
}

/** The buttons that hand a result to its user. */
export function SaveAndShare({ type, path }: SaveAndShareProps) {
	return (
		<>
			<Button
				size="large"
				icon="download"
				onClick={() => {
					logAnalyticsEvent("appbar_dl_tap", { type });
					void saveResultToDevice(type, path);
				}}
			>
				{appStrings.save}
			</Button>
			{canShareMedia(path) && (
				<Button
					kind="tonal"
					tone="neutral"
					size="large"
					icon="share"
					onClick={() => {
						logAnalyticsEvent("appbar_share_tap", { type });
						void shareMediaFile(path);
					}}
				>
					{appStrings.share}
				</Button>
			)}
		</>
	);
}
