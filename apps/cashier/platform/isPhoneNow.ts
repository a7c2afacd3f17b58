import { Dimensions } from 'react-native';

const TABLET_FROM = 600;

/** Whether the till is laid out as a phone at this moment: a tablet's split window may be that narrow, too. */
export function isPhoneNow(): boolean {
  const screen = Dimensions.get('screen');
  return Math.min(screen.width, screen.height, Dimensions.get('window').width) < TABLET_FROM;
}
