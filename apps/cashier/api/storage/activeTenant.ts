import { createStore } from '../../platform/createStore';

/** The business whose data the till is showing and sending; null while it has none. */
const activeTenant = createStore<string | null>(null, 'device');
let lastActiveTenant: string | null = null;

export const getActiveTenant = activeTenant.get;
export const subscribeActiveTenant = activeTenant.subscribe;

/** The newest business set since the start or the last reset, also after it was left. */
export const getLastActiveTenant = () => lastActiveTenant;

export function setActiveTenant(id: string | null | undefined) {
  if (id) lastActiveTenant = id;
  activeTenant.set(id || null);
}

export function resetLastActiveTenant() {
  lastActiveTenant = null;
}
