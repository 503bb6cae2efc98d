import { addDrawings } from "./drawings.ts";

// The icons of the first screens and of the shared components travel with the
// first script, so that they are there at once. All others come with `allIcons`.
addDrawings(
	import.meta.glob<string>(
		"/content/icons/svg/{done,cancel,add,back,forward,back_arrow,menu,search,info,warning,error,success,profile,home,folder,settings,lightning,crown,down_arrow,up,playButton,pauseButton,sun,dark,deleteItem,edit,share,save,refresh,more}.svg",
		{ eager: true, query: "?raw", import: "default" },
	),
);
