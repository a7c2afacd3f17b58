import { useIsPhone } from '../../kit/phone/useIsPhone';

/** What stands on the cards begins on one line, from the first to the last of them. */
export const useCardEdge = () => ({ paddingHorizontal: useIsPhone() ? 16 : 24 });
