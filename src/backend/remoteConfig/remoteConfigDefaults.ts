export type RemoteConfigValue = boolean | number | string;

/** What holds until the server says otherwise. */
export const remoteConfigDefaults: Readonly<Record<string, RemoteConfigValue>> =
	{
		inpaint_overlays: true,
		is_basic_edits: true,
		is_facial: true,
		face_blur: true,
		motion: true,
		is_crop: true,
	};
