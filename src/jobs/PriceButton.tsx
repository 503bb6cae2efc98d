import type { ComponentProps } from "react";
import type { JobRoute } from "../../protocol/jobs.ts";
import { Button } from "../ui/components/Button.tsx";
import { Price } from "./Price.tsx";

interface PriceButtonProps extends ComponentProps<typeof Button> {
	label: string;
	/** The work that it begins. */
	route: JobRoute;
}

/** Begins some work, and says what that costs where it does. */
export const PriceButton = ({ label, route, ...rest }: PriceButtonProps) => (
	<Button {...rest}>
		{label}
		<Price route={route} />
	</Button>
);
