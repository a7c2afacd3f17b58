/**
 * Everything that isn't needed to sign in, in one file: parts of its own would move what they share into the download
 * before the sign-in. A device runs only the part that it asks for.
 */
export const till = (): typeof import('./tillParts') => require('./tillParts');
export const kitchenDisplay = (): typeof import('../kitchenDisplay/KitchenDisplay') =>
  require('../kitchenDisplay/KitchenDisplay');
export const pinKitchenModeEntry = (): typeof import('../kitchenDisplay/entry/PinKitchenModeEntry') =>
  require('../kitchenDisplay/entry/PinKitchenModeEntry');
export const myClassesChip = (): typeof import('../classes/MyClassesChip') =>
  require('../classes/MyClassesChip');
export const clockGateChip = (): typeof import('../hr/clock/ClockGateChip') =>
  require('../hr/clock/ClockGateChip');
export const refusedAtGate = (): typeof import('../sync/RefusedAtGate') => require('../sync/RefusedAtGate');
export const welcome = (): typeof import('../session/welcome/Introduction') =>
  require('../session/welcome/Introduction');
export const updates = (): typeof import('./takeUpdates') => require('./takeUpdates');
