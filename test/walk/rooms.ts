import {
	at,
	chooseAll,
	editFilm,
	editPhoto,
	editSharpFilm,
	endlessWork,
	first,
	goHome,
	link,
	newcomer,
	offline,
	openMail,
	readOnTo,
	swipeUpTools,
	switched,
	templateForModel,
	tool,
	turnPage,
	until,
	withFilm,
	withPhoto,
	write,
} from "./steps.ts";
import { walkTools } from "./tools.ts";
import type { Step } from "./walker.ts";

/** Screens that lie together: one page of the browser goes through all of them. */
export interface Room {
	/** Who looks at them; a member has an account with credits, a subscriber a plan too. */
	as: "guest" | "member" | "subscriber";
	/** From home to where the ways to the screens begin. */
	enter: readonly Step[];
	/** Each screen with the way there. Those that begin alike stand together: they share their way. */
	screens: Record<string, readonly Step[]>;
	/** Finds others by itself. */
	more?: typeof walkTools;
}

const address = "somebody@example.com";
const somebody = write(address);
const templateCard = first("[data-tid]");
const smoother = [
	first("[data-item] > button"),
	tool("fps"),
	until("useCredits…"),
];
const packs = link("paywall=plc_buycredits");

/**
 * Every screen of the app. To add one, write it into its room with what is tapped to get
 * there: texts by their names in `src/l10n/en.ts`, with "…" where a button says more.
 */
export const rooms = {
	home: {
		as: "guest",
		enter: [],
		screens: {
			home: [],
			"home's end": [readOnTo("legal")],
			"no projects": ["projects"],
			settings: ["settings"],
			languages: ["settings", "language…"],
			feedback: ["settings", "feedback"],
			help: ["settings", "help"],
			"invite friends": ["settings", "inviteFriends…"],
			"rate us": ["settings", "rateUs"],
			invitation: [link("referral=ABCDEF")],
		},
	},
	"home with AI": {
		as: "guest",
		enter: [
			switched({
				offered_jobs:
					"/video/captions /video/colorize /video/edit /video/enhance /video/interpolate",
			}),
		],
		screens: {
			"films as new": [readOnTo("homeRenewSection")],
			"all styles": [at("page_init_aivideofilter")],
			wish: [withPhoto("customEdit")],
		},
	},
	projects: {
		as: "guest",
		enter: [editPhoto, goHome],
		screens: {
			"home with a project": [],
			projects: ["projects"],
		},
	},
	tour: {
		as: "guest",
		enter: [newcomer],
		screens: {
			welcome: [],
			choice: [turnPage],
			chosen: [turnPage, chooseAll],
			films: [turnPage, chooseAll, turnPage],
			photos: [turnPage, chooseAll, turnPage, turnPage],
			templates: [turnPage, chooseAll, turnPage, turnPage, turnPage],
			start: [turnPage, chooseAll, turnPage, turnPage, turnPage, turnPage],
		},
	},
	account: {
		as: "guest",
		enter: ["settings"],
		screens: {
			"ways to sign in": ["signIn…"],
			address: ["signIn…", "signUpWithEmail"],
			inbox: ["signIn…", "signUpWithEmail", somebody, "continueLabel"],
			password: ["signIn…", "signInWithPassword"],
			"new account": ["signIn…", "signInWithPassword", "createAccount"],
			"forgotten password": ["signIn…", "signInWithPassword", "forgotPassword"],
			"credits granted": [
				"signIn…",
				"signUpWithEmail",
				somebody,
				"continueLabel",
				openMail(address),
				"continueLabel",
			],
		},
	},
	member: {
		as: "member",
		enter: ["settings"],
		screens: {
			settings: [],
			account: ["account…"],
			"delete account": ["account…", "deleteAccount"],
			"invite friends": ["inviteFriends…"],
			profile: ["profile…"],
			"edit profile": ["profile…", "editProfile"],
			"profile with a name": ["profile…", "editProfile", write("Ida"), "save"],
		},
	},
	store: {
		as: "member",
		enter: [],
		screens: {
			plans: ["pro"],
			trial: ["pro", "continueLabel"],
			packs: [packs],
			"history of credits": [packs, readOnTo("history")],
			"pack to buy": [packs, "continueLabel"],
			"credits bought": [packs, "continueLabel", "buyCredits…"],
			"special offer": [link("paywall=plc_discount")],
			"plan bought": ["pro", "continueLabel", "startFreeTrial…"],
		},
	},
	"paid tools": {
		as: "member",
		enter: [endlessWork, editSharpFilm],
		screens: {
			quality: ["exportLabel", "exportLabel"],
			"quota choice": smoother,
			"running job": [...smoother, "useCredits…"],
			"running jobs": [...smoother, "useCredits…", goHome],
		},
	},
	subscriber: {
		as: "subscriber",
		enter: ["settings"],
		screens: {
			settings: [],
			"manage plan": ["subscription…"],
			"cancel plan": ["subscription…", "cancelPlan"],
			"cancelled plan": ["subscription…", "cancelPlan", "cancelPlan"],
		},
	},
	templates: {
		as: "guest",
		enter: [at("page_browse_templates")],
		screens: {
			templates: [],
			"order of templates": ["newest"],
			template: [templateCard],
			"choose clips": [templateCard, "useTemplate"],
		},
	},
	"templates with AI": {
		as: "member",
		enter: [switched({ offered_jobs: "/video/edit" }), templateForModel],
		screens: {
			"clip for a model": [withFilm("chooseClips"), until("continueLabel…")],
			"part for a model": [
				withFilm("chooseClips"),
				until("continueLabel…"),
				"continueLabel…",
			],
		},
	},
	ai: {
		as: "member",
		enter: [],
		screens: {
			styles: [at("page_init_aivideofilter")],
			"styles of a kind": [at("page_init_aivideofilter"), "seeAll"],
			"photo motion": [at("page_parallax")],
			"photo in motion": [at("page_parallax"), withPhoto("selectImage")],
			enhance: [at("page_init_enhancer")],
			emotion: [at("page_init_face_emotions")],
			face: [at("page_init_face_emotions"), withPhoto("selectImage")],
			cutout: [withPhoto("cutout")],
		},
	},
	errors: {
		as: "guest",
		enter: [],
		screens: {
			"help without a connection": ["settings", offline, "help"],
		},
	},
	maintenance: {
		as: "guest",
		enter: [switched({ appMaintenanceMode: true })],
		screens: { maintenance: [] },
	},
	"too old": {
		as: "guest",
		enter: [switched({ appMinVersion: "99.0.0" })],
		screens: { "update required": [] },
	},
	film: {
		as: "member",
		enter: [editFilm],
		screens: {
			film: [],
			"all tools": [swipeUpTools],
			"all tools to edit": ["edit", swipeUpTools],
			export: ["exportLabel"],
			template: ["exportLabel", "postAsTemplate"],
			"exported film": [
				"exportLabel",
				"exportLabel",
				"continueReduced",
				until("save"),
			],
		},
		more: walkTools,
	},
	"film with AI": {
		as: "member",
		enter: [
			switched({ offered_jobs: "/image/outPaint /video/edit" }),
			editFilm,
		],
		screens: {
			expand: ["edit", tool("expand")],
			"AI edits": ["aiEdit"],
			"custom edit": ["aiEdit", tool("customEdit")],
			hair: ["aiEdit", tool("hair")],
		},
	},
	photo: {
		as: "member",
		enter: [editPhoto],
		screens: {
			photo: [],
			"all AI tools": ["aiEdit", swipeUpTools],
			tutorial: [tool("edit"), tool("textEraser"), "tutorial"],
			save: ["save"],
		},
		more: walkTools,
	},
} satisfies Record<string, Room>;
