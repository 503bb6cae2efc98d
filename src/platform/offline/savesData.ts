/** Whether somebody has asked their phone to fetch no more than it has to. */
export const savesData = (): boolean =>
	!!(navigator as { connection?: { saveData?: boolean } }).connection?.saveData;
