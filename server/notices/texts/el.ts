/*
 * Greek sentences for the notices that phones get, in the familiar singular, with "credits" left
 * in English.
 */
import type { NoticeTexts } from "../noticeText.ts";

export default {
	jobDone: "Αυτό που ζήτησες είναι έτοιμο!",
	jobFailed: "Αυτό που ζήτησες δεν ολοκληρώθηκε",
	friend: "Ένας φίλος σού έφερε {credits} credits",
	approved: "Το πρότυπό σου είναι πλέον ορατό σε όλους",
	rejected: "Το πρότυπό σου δεν δημοσιεύτηκε",
} satisfies NoticeTexts;
