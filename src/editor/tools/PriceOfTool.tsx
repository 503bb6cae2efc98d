import { useEffect, useState } from "react";
import type { PaidTool } from "../../../protocol/store.ts";
import { currentAccount } from "../../backend/account/account.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { mayCost, priceOfTool } from "../../store/credits/payForTool.ts";
import { useValue } from "../../ui/useNotifier.ts";
import type { Toolbox } from "./toolbox.ts";
import { usePriceOfKeeping } from "./usePriceOfKeeping.ts";

interface PriceOfToolProps {
	toolbox: Pick<Toolbox<never>, "price">;
	tool: PaidTool;
}

/** Has the price of an open tool stand beside ✓, where it has one for this user. */
export function PriceOfTool({ toolbox, tool }: PriceOfToolProps) {
	const account = useValue(currentAccount)?.id;
	const [price, setPrice] = useState(0);
	usePriceOfKeeping(toolbox, price);
	useEffect(() => {
		setPrice(0);
		if (!account || !mayCost()) return;
		let isOpen = true;
		priceOfTool(tool).then(
			(price) => isOpen && setPrice(price),
			(error) => logWarning(`${tool} has no price`, error),
		);
		return () => {
			isOpen = false;
		};
	}, [account, tool]);
	return null;
}
