/*
 * Turns the text of a document into a mounted screen, or into the fallback when that fails. The
 * host wraps an inner component in an error boundary; the inner one parses and checks the text
 * while it renders, so that its errors, and those of the widgets beneath it, reach the boundary
 * instead of the rest of the app.
 */
import { Component, type ReactNode, useMemo } from "react";
import type { Library } from "../../protocol/remoteUi/library.ts";
import { parseLibrary } from "../../protocol/remoteUi/parseLibrary.ts";
import { logWarning } from "../platform/log/appLog.ts";
import type { OnEvent } from "./runtime/arguments.ts";
import { RemoteScreen } from "./runtime/RemoteWidget.tsx";
import { remoteWidgets } from "./widgets/index.ts";

const libraries = ["core.widgets", "core.material", "app"];

interface RemoteScreenHostProps {
	/** The document. */
	screen: string;
	data: Readonly<Record<string, unknown>>;
	/** Stands in for a document that can't be shown. */
	fallback: () => ReactNode;
	onEvent: OnEvent;
}

/** The screen that a document describes. Whatever is wrong with it stays within this one. */
export function RemoteScreenHost({
	screen,
	fallback,
	...rest
}: RemoteScreenHostProps) {
	// The text is the key, so another document gets a new boundary: failed starts at false again,
	// where a kept one would go on showing the fallback.
	return (
		<DocumentBoundary key={screen} fallback={fallback}>
			<Screen screen={screen} {...rest} />
		</DocumentBoundary>
	);
}

function Screen({
	screen,
	data,
	onEvent,
}: Omit<RemoteScreenHostProps, "fallback">) {
	// Parsed anew for another text only, not when data changes.
	const library = useMemo(() => screenOf(screen), [screen]);
	return (
		<RemoteScreen
			library={library}
			data={data}
			widgets={remoteWidgets}
			onEvent={onEvent}
		/>
	);
}

function screenOf(text: string): Library {
	const library = parseLibrary(text);
	const unknown = library.imports.find((name) => !libraries.includes(name));
	if (unknown) throw new TypeError(`There is no library ${unknown}`);
	if (!library.widgets.has("root"))
		throw new TypeError('A screen is the widget "root" of its document');
	return library;
}

interface DocumentBoundaryProps {
	fallback: () => ReactNode;
	children: ReactNode;
}

/**
 * Catches what is thrown while rendering, not what an event handler throws.
 */
class DocumentBoundary extends Component<
	DocumentBoundaryProps,
	{ failed: boolean }
> {
	override state = { failed: false };

	static getDerivedStateFromError() {
		return { failed: true };
	}

	override componentDidCatch(error: unknown) {
		logWarning("rfw screen failed to parse; using fallback", error);
	}

	override render() {
		return this.state.failed ? this.props.fallback() : this.props.children;
	}
}
