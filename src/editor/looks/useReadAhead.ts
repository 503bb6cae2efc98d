import { useEffect } from "react";
import { readAhead } from "./readAhead.ts";

/** Reads a catalog's looks for as long as its panel is open. */
export function useReadAhead(catalog: string): void {
	useEffect(() => {
		const leaving = new AbortController();
		void readAhead(catalog, leaving.signal);
		return () => leaving.abort();
	}, [catalog]);
}
