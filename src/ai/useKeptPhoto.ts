import { useEffect, useEffectEvent } from "react";
import { useBelongings } from "../account/wayBack.ts";
import {
	deleteLocalFile,
	openLocalFile,
	writeLocalFile,
} from "../platform/files/localFiles.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { extensionOf, newTime } from "../project/folders/projectFolders.ts";

/** What a page gets that opens again after signing in elsewhere. */
export interface KeptPhoto {
	/** Where its photo lies. */
	keptPhoto?: string;
}

/** The photo of a page is still there for whoever has to leave the app for signing in. */
export function useKeptPhoto(
	{ keptPhoto }: KeptPhoto,
	photo: File | undefined,
	take: (photo: File) => void,
): void {
	useBelongings(async (): Promise<KeptPhoto> => {
		if (!photo) return {};
		const path = `cache/picked/${newTime()}/photo${extensionOf(photo.name)}`;
		await writeLocalFile(path, photo);
		return { keptPhoto: path };
	});
	const bringBack = useEffectEvent(async (path: string) => {
		const file = await openLocalFile(path);
		const photo = new File([await file.arrayBuffer()], file.name, file);
		await deleteLocalFile(path);
		take(photo);
	});
	useEffect(() => {
		if (keptPhoto)
			bringBack(keptPhoto).catch((error) =>
				logWarning("The photo has to be chosen again", error),
			);
	}, [keptPhoto]);
}
