/** What the addresses of all photos begin with. */
export const photos = "/api/people/";

/** Where everybody finds a photo. */
export const photoAddress = (id: string | null) => id && photos + id;
