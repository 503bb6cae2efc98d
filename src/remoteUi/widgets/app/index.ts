import type { AppWidgetName } from "../../../../protocol/remoteUi/widgetNames.ts";
import type { WidgetBuilder } from "../../runtime/RemoteWidget.tsx";
import { appBeforeAfter } from "./beforeAfter.tsx";
import { appCoverflow } from "./Coverflow.tsx";
import { appHalo, appParticles } from "./Decoration.tsx";
import { appDots } from "./Dots.tsx";
import { appGradientButton } from "./GradientButton.tsx";
import { appIcon } from "./icon.tsx";
import { appKenBurns } from "./KenBurns.tsx";
import { appMedia } from "./Media.tsx";
import { appMultiSelect } from "./MultiSelect.tsx";
import { appPinned } from "./Pinned.tsx";
import { appPreparing } from "./Preparing.tsx";
import { appCollapse, appReveal } from "./Reveal.tsx";
import { appSelectList } from "./SelectList.tsx";
import { appSlideshow } from "./Slideshow.tsx";
import { appSelectRow } from "./selectRow.tsx";
import { appDashedBox, appPill, appSurface, appTilt } from "./surfaces.tsx";
import { appText, gradientText } from "./texts.tsx";

/** For documents that import "app". */
export const appWidgets: Record<AppWidgetName, WidgetBuilder> = {
	AppText: appText,
	GradientText: gradientText,
	AppSurface: appSurface,
	AppPill: appPill,
	AppDashedBox: appDashedBox,
	AppTilt: appTilt,
	AppIcon: appIcon,
	AppGradientButton: appGradientButton,
	AppSelectRow: appSelectRow,
	AppSelectList: appSelectList,
	AppMultiSelect: appMultiSelect,
	AppImage: appMedia,
	AppVideo: appMedia,
	AppKenBurns: appKenBurns,
	AppBeforeAfter: appBeforeAfter,
	AppCoverflow: appCoverflow,
	AppSlideshow: appSlideshow,
	AppDots: appDots,
	AppReveal: appReveal,
	AppCollapse: appCollapse,
	AppPinned: appPinned,
	AppHalo: appHalo,
	AppParticles: appParticles,
	AppPreparing: appPreparing,
};
