import type { WidgetBuilders } from "../../runtime/RemoteWidget.tsx";

/** What only this app has, for documents that import "app". */
export const appWidgets: WidgetBuilders = {};
