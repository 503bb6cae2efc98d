/** Where the app asks what the server wants to be different. */
export const remoteConfigPath = "/api/remote-config";

/** The other services that people may sign in with. */
export const signInServices = ["google", "facebook"] as const;

export type SignInService = (typeof signInServices)[number];

/** Tells whether the server lets people sign in with a service. */
export const signInSwitch = (service: SignInService) => `is_${service}_signin`;
