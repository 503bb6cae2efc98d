import "./ui/theme/theme.ts";
import { startApp } from "./app/start/startApp.tsx";

void startApp(document.getElementById("root") as HTMLElement);
