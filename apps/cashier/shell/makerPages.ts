import { Linking } from 'react-native';

/** Set when the program is built. One without such an address leads nowhere, and shows no way there. */
const SUPPORT_WA_URL = process.env.EXPO_PUBLIC_SUPPORT_WA_URL;
const PRIVACY_URL = process.env.EXPO_PUBLIC_PRIVACY_URL;

export const BACK_OFFICE_URL = process.env.EXPO_PUBLIC_BACK_OFFICE_URL;

const opens = (address: string | undefined) =>
  address ? () => void Linking.openURL(address).catch(() => undefined) : undefined;

/** A chat with the people who make Meradin. */
export const openSupport = opens(SUPPORT_WA_URL);
export const openPrivacy = opens(PRIVACY_URL);
/** Reports, stock and team on a computer; owners also connect their shops on marketplaces there. */
export const openBackOffice = opens(BACK_OFFICE_URL);
