import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './kitchenMode.id';

export const texts: SameKeys<typeof id> = {
  'kitchenMode.title': 'Kitchen',
  'kitchenMode.leave': 'Leave',
  'kitchenMode.leaveTitle': 'Leave the kitchen display?',
  'kitchenMode.leaveBody': 'This device needs a new code to become a kitchen display again.',
  'kitchenMode.unpaired.title': 'This display was disconnected',
  'kitchenMode.unpaired.body': 'Ask for a new code in Settings, Kitchen display.',
  'kitchenMode.unpaired.action': 'Connect again',
  'kitchenMode.pair.title': 'Kitchen display',
  'kitchenMode.pair.lead': 'The code is at the till: Settings, Kitchen display.',
  'kitchenMode.pair.code': 'Code of 6 letters or digits',
  'kitchenMode.pair.submit': 'Connect',
  'kitchenMode.open': 'Use as kitchen display',
  'kitchenMode.refusal.kitchen_mode_outbox_pending':
    'This device still has sales to send. Connect it to the internet first.',
  'kitchenMode.refusal.not_found': 'The code is wrong or has run out. Ask for a new one.',
  'kitchenMode.refusal.rate_limited': 'Too many tries. Wait a moment.',
  'kitchenMode.refusal.network': 'The server doesn’t answer. Try again.',
  'kitchenMode.refusal.not_kds': 'This code is not for a kitchen display.',
  'kitchenMode.refusal.kds_disabled': 'This outlet uses no kitchen display.',
  'kdsSettings.panel': 'Kitchen display',
  'kdsSettings.title': 'Kitchen display',
  'kdsSettings.desc': 'Orders appear on a screen, without paper',
  'kdsSettings.uses': 'Use a kitchen display',
  'kdsSettings.usesDesc': 'The kitchen marks what is ready, and the till sees it',
  'kdsSettings.deviceTpl': 'Display {nth}',
  'kdsSettings.remove': 'Disconnect',
  'kdsSettings.connect': 'Connect a display',
  'kdsSettings.newCode': 'New code',
  'kdsSettings.codeHintTpl':
    'On the kitchen’s device: open Meradin, choose "Use as kitchen display", then type this code. It is good until {time}.',
};
