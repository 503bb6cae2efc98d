/*
 * Builds the widget at a document's "child" key; where there is none, childOf returns the empty
 * value, and requiredChildOf turns it into a Mistake that names the widget.
 */
import type { ReactNode } from "react";
import type { Arguments } from "../../runtime/arguments.ts";
import { Mistake, RemoteWidget } from "../../runtime/RemoteWidget.tsx";

export const childOf = (given: Arguments): ReactNode => {
	const child = given.child("child");
	return child && <RemoteWidget of={child} />;
};

/** For widgets that are nothing without a child. */
export const requiredChildOf = (given: Arguments, widget: string): ReactNode =>
	childOf(given) ?? (
		<Mistake>{`Not a widget at [child] (got ${given.shown("child")}) for ${widget}.`}</Mistake>
	);
