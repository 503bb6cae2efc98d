import { createContext, useContext } from "react";
import type { PhotoSession } from "./session/photoSession.ts";

export const PhotoSessionContext = createContext<PhotoSession | undefined>(
	undefined,
);

/** The photo that the surrounding editor screen has open. */
export function usePhotoSession(): PhotoSession {
	const session = useContext(PhotoSessionContext);
	if (!session) throw new Error("No photo is open here");
	return session;
}
