import { useState } from "react";
import { drawMask } from "../../../../../engine/mask/maskPicture.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import {
	localBase,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import type { PhotoSession, PhotoTool } from "../../session/photoSession.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";
import { PresetPanel } from "../ai/PresetPanel.tsx";

const route = "/image/skyPaint";
const catalog = "skypaint";

/** Puts another sky over the photo, whose light falls on everything below. */
export const skyPaint: PhotoTool = {
	name: "skyPaint",
	icon: "sky",
	remoteFlag: "is_sky_paint",
	route,
	Panel: SkyPaintPanel,
};

function SkyPaintPanel() {
	const session = usePhotoSession();
	const [own] = useState(() => new OwnSky(session));
	return (
		<PresetPanel
			label={appStrings.sky}
			route={route}
			catalog={catalog}
			edit={async ({ id }) => {
				const mask = await own.find();
				if (!mask) return undefined;
				const path = `packages/gui_editor/assets/${catalog}/skies/${id}.webp`;
				return { looks: [], retouch: [{ kind: "sky", mask, path }] };
			}}
		/>
	);
}

/** The photo's own sky, which is looked for once. */
class OwnSky {
	#mask?: Promise<string | undefined>;

	constructor(private readonly session: PhotoSession) {}

	/** The file with what it covers; nothing when there is none, which the user has been told. */
	async find(): Promise<string | undefined> {
		this.#mask ??= this.#look();
		const mask = await this.#mask;
		// Cancelled, or the connection was to blame: the next tap looks again.
		if (!mask) this.#mask = undefined;
		return mask;
	}

	#look(): Promise<string | undefined> {
		const { session } = this;
		return session.work(appStrings.sky, async ({ signal, onProgress }) => {
			const photo = await session.picture();
			const sky = await modelEngine.calls.findSky(photo, onProgress);
			signal.throwIfAborted();
			if (sky === "notFound") throw new UserMessageError(appStrings.noSkyFound);
			if (sky === "notByDay")
				throw new UserMessageError(appStrings.skyNeedsDaylight);
			const path = session.workPath("sky.png");
			await writeLocalFile(path, await drawMask(sky).convertToBlob());
			return localBase + path;
		});
	}
}
