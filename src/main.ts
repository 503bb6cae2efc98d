import "./ui/theme/theme.ts";
import { createElement } from "react";
import { createRoot } from "react-dom/client";

const root = document.getElementById("root");
if (root && import.meta.env.DEV && location.pathname === "/gallery")
	import("./ui/gallery/Gallery.tsx").then(({ showGallery }) =>
		showGallery(root),
	);
else if (root) createRoot(root).render(createElement("h1", null, "Klipora"));
