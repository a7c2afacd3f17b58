/*
 * Covers both ends of a kitchen display in English: leaving or losing the connection on the
 * device, and switching displays on, connecting and disconnecting them in the till's settings.
 * Either way back leads through a new code.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './kitchenMode.id';

/**
 * 'codeHintTpl' quotes the button 'Use as kitchen display', worded by 'kitchenMode.open' in
 * kitchenMode.first.en.ts; if only one changes, staff look for a button that isn't there. {time}
 * is when the code runs out, and {nth} tells displays apart, as in 'Display 2'.
 */
export const texts: SameKeys<typeof id> = {
  'kitchenMode.title': 'Kitchen',
  'kitchenMode.leave': 'Leave',
  'kitchenMode.leaveTitle': 'Leave the kitchen display?',
  'kitchenMode.leaveBody': 'This device needs a new code to become a kitchen display again.',
  'kitchenMode.unpaired.title': 'This display was disconnected',
  'kitchenMode.unpaired.body': 'Ask for a new code in Settings, Kitchen display.',
  'kitchenMode.unpaired.action': 'Connect again',
  'kdsSettings.panel': 'Kitchen display',
  'kdsSettings.title': 'Kitchen display',
  'kdsSettings.desc': 'Orders appear on a screen, without paper',
  'kdsSettings.uses': 'Use a kitchen display',
  'kdsSettings.usesDesc': 'The kitchen marks what is ready, and the till sees it',
  'toast.kdsEnabled': 'The kitchen uses its screen',
  'toast.kdsDisabled': 'The kitchen no longer uses its screen',
  'toast.kdsUndo': 'Undo',
  'kdsSettings.deviceTpl': 'Display {nth}',
  'kdsSettings.remove': 'Disconnect',
  'kdsSettings.removeTitle': 'Disconnect this kitchen display?',
  'kdsSettings.removeBody': 'It shows no more orders until it is connected with a new code.',
  'kdsSettings.removeSure': 'Disconnect',
  'kdsSettings.none': 'No display is connected yet. Connect one, so that the kitchen sees the orders.',
  'kdsSettings.connect': 'Connect a display',
  'kdsSettings.newCode': 'New code',
  'kdsSettings.codeHintTpl':
    'On the kitchen’s device: open Meradin, choose "Use as kitchen display", then type this code. It is good until {time}.',
};
