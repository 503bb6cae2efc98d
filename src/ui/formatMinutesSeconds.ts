/** "01:05" for 65.9 seconds; an hour is "60:00". */
export function formatMinutesSeconds(seconds: number): string {
	const whole = Math.floor(seconds);
	const pad = (value: number) => String(value).padStart(2, "0");
	return `${pad(Math.floor(whole / 60))}:${pad(whole % 60)}`;
}
