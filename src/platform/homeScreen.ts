/** Whether the app was opened from the home screen. Only iPhones and iPads tell. */
export const isOnHomeScreen = (): boolean | undefined =>
	(navigator as { standalone?: boolean }).standalone;
