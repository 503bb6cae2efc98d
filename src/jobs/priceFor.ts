import type { JobRoute } from "../../protocol/jobs.ts";
import { welcomeGift } from "../account/accountFlow.ts";
import { jobPrice } from "../store/credits/jobPrice.ts";
import { whoDoes } from "./whoDoes.ts";

/** What some work costs the user, in credits; 0 where it is free. */
export const priceFor = (route: JobRoute, seconds?: number): number =>
	welcomeGift() > 0 && whoDoes(route) === "server"
		? jobPrice(route, seconds)
		: 0;
