/*
 * A `Button` that puts a lightning icon and the price of a route behind its label. All other
 * props, such as `disabled` and `onClick`, go on to `Button` as they are.
 */
import type { ComponentProps } from "react";
import type { JobRoute } from "../../../../../protocol/jobs.ts";
import { welcomeGift } from "../../../../account/accountFlow.ts";
import { whoDoes } from "../../../../jobs/whoDoes.ts";
import { priceOf } from "../../../../store/priceOf.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { Icon } from "../../../../ui/icons/Icon.tsx";
import styles from "./PriceButton.module.css";

interface PriceButtonProps extends ComponentProps<typeof Button> {
	label: string;
	/** The work that it begins. */
	route: JobRoute;
}

/** Begins some work, and says what that costs where it does. */
export function PriceButton({ label, route, ...rest }: PriceButtonProps) {
	// The price shows only if the phone doesn't do the work itself and `welcomeGift()` gives
	// something.
	const isFree = whoDoes(route) === "phone" || !welcomeGift();
	return (
		<Button {...rest}>
			{label}
			{!isFree && (
				<span className={styles.price}>
					<Icon name="lightning" size={16} />
					{priceOf(route)}
				</span>
			)}
		</Button>
	);
}
