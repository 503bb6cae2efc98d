import { sql } from "kysely";

/** The guests whose network is known: anybody can be many of them. */
export const guests = sql`
	"session" join "user" on "user".id = "userId" and "isAnonymous"
	where "ipAddress" not in ('', '127.0.0.1')
`;
