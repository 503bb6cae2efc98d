import type { WidgetBuilders } from "../runtime/RemoteWidget.tsx";
import { appWidgets } from "./app/index.ts";
import { coreWidgets } from "./core/index.tsx";

/** All that documents can build screens of. */
export const remoteWidgets: WidgetBuilders = { ...coreWidgets, ...appWidgets };
