/**
 * Where browsers have their messages brought to. Phones name the address to which the server
 * sends: it must not lead anywhere else, least of all into the server's own network.
 */
const hosts = [
	// Chromium and its relatives
	/^fcm\.googleapis\.com$/,
	/^(.+\.)?push\.services\.mozilla\.com$/,
	/^(.+\.)?push\.apple\.com$/,
	/^.+\.notify\.windows\.com$/,
];

export function isPushService(endpoint: string, alsoAt?: string): boolean {
	const { protocol, origin, port, hostname, username, password } = new URL(
		endpoint,
	);
	if (username || password) return false;
	if (origin === alsoAt) return true;
	return (
		protocol === "https:" && !port && hosts.some((host) => host.test(hostname))
	);
}
