import type { ReactNode } from "react";
import { LoadFailed } from "../../content/catalog/LoadFailed.tsx";
import { Spinner } from "../../ui/components/Spinner.tsx";
import type { FeedState } from "./templateFeed.ts";

interface ListStateProps {
	state: Pick<FeedState, "isLoading" | "error">;
	onRetry: () => void;
	/** Once all has come. */
	children: ReactNode;
}

/** Where a list of templates ends: more are on their way, or can be asked for again. */
export function ListState({
	state: { isLoading, error },
	onRetry,
	children,
}: ListStateProps) {
	if (isLoading) return <Spinner />;
	return error ? <LoadFailed onRetry={onRetry} /> : children;
}
