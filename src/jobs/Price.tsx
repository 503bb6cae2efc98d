import { useEffect } from "react";
import type { JobRoute } from "../../protocol/jobs.ts";
import { noteShownPrice } from "../store/credits/shownPrices.ts";
import { CreditAmount } from "../store/marks.tsx";
import { priceFor } from "./priceFor.ts";

interface PriceProps {
	route: JobRoute;
	/** How much film is sent, where that is what costs. */
	seconds?: number;
}

/**
 * What the server's work costs, for the button that begins it; nothing where it is free.
 * Whoever taps such a button isn't asked again.
 */
export function Price({ route, seconds }: PriceProps) {
	const price = priceFor(route, seconds);
	useEffect(() => {
		if (price > 0) return noteShownPrice(route, price);
	}, [route, price]);
	return price > 0 && <CreditAmount credits={price} />;
}
