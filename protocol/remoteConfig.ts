/** Where the app asks what the server wants to be different. */
export const remoteConfigPath = "/api/remote-config";

/** The other services that people may sign in with. */
export const signInServices = ["google", "facebook"] as const;

export type SignInService = (typeof signInServices)[number];

/** Tells whether the server lets people sign in with a service. */
export const signInSwitch = (service: SignInService) =>
	`is_${service}_signin` as const;

/** What follows from the server's own settings, and what holds until it tells. */
export const serverFacts = {
	is_google_signin: false,
	is_facebook_signin: false,
	/** The routes of `jobs.ts` that some server can do now, with a blank between them. */
	offered_jobs: "",
	/** By which phones know whose notices they take. */
	push_key: "",
	/** The only language that captions can be made of; empty where they can be of many. */
	captions_language: "",
	/** Whether films with sounds of people's own may be given to everybody: a service knows whose they are. */
	checks_music: false,
	/** Who else hears what people let the app tell, by name; empty where nobody. */
	usage_service: "",
	/** What the operator wants other than usual for the server's work, as JSON: credits by routes. */
	job_prices: "{}",
	/** What a new account may spend; 0 where nothing costs anything. */
	signup_free_credits: 0,
	/** Off: nothing is for sale, and what plans open is open to all. */
	iapActive: false,
	/** For whoever invites a friend. */
	referralCreditsPerReferral: 10,
	/** For the friend. */
	referralCreditsPerReferee: 5,
	/** So many friends may use a code. */
	referralMaxRedemptions: 10,
	/** Whether tools that are paid with ✓ cost those credits who have a plan. */
	useCredits: false,
};

/** What the operator can set in `data/remote-config.json`, and what holds until then. */
export const operatorSwitches = {
	/** Whether the settings offer to sign in. */
	is_signin_active: true,
	/** Nobody can begin anything while it is on; what is open can be finished. */
	appMaintenanceMode: false,
	/** Whoever has an older version must update before they go on. */
	appMinVersion: "1.0.0",
	/** Where the maker shows their apps: home links to it on wide screens; empty where nowhere. */
	ourAppsUrl: "",
	/** The maker's other pages; home's end and the settings lead to those that are named. */
	websiteUrl: "",
	aboutUrl: "",
	careersUrl: "",
	contactUrl: "",
	instagramUrl: "",
	xUrl: "",
	linkedinUrl: "",
	/** Where the app's own files lie that it fetches when they are needed: filters, music, models. */
	appAssetsCDNUrl: "/",

	// Whether the editors offer a tool.
	/** Text Eraser, for films and photos. */
	inpaint_overlays: true,
	/** Crop, for films and photos. */
	is_crop: true,
	/** Motion, for films. */
	motion: true,
	/** Captions out of what is said in films. */
	is_captions: true,
	/** Smooth motion by more pictures a second, which the server draws for films. */
	is_fps_increase: true,
	/** AI Edit, for photos: each of its tools; Beard goes with Hair. */
	face_swap: true,
	is_enhance: true,
	is_colorize: true,
	is_restore_old: true,
	is_retake: true,
	is_editpaint: true,
	is_sky_paint: true,
	is_ai_lighting: true,
	is_variations: true,
	is_dress: true,
	is_glasses: true,
	is_hair_variant: true,
	/** Face Blur, for photos. */
	face_blur: true,
	/** Sculpt, Make-up, Lighting, Eyes and Teeth, for photos. */
	is_facial: true,
	/** Geometry, Tune, Filters, Effects, Colours and Bokeh, for photos. */
	is_basic_edits: true,
};

/** All that the server can switch or set in every app without a new version. */
export const remoteConfigDefaults = { ...serverFacts, ...operatorSwitches };

export type RemoteConfigValues = typeof remoteConfigDefaults;

export type RemoteConfigKey = keyof typeof remoteConfigDefaults;

/** The keys whose values are of this type. */
export type RemoteConfigKeyOf<Value> = {
	[Key in RemoteConfigKey]: (typeof remoteConfigDefaults)[Key] extends Value
		? Key
		: never;
}[RemoteConfigKey];

/** What is either on or off. */
export type RemoteSwitch = RemoteConfigKeyOf<boolean>;
