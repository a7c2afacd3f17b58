/** What goes with whoever leaves the team. */
export interface Leaving {
  /** Undefined where nobody was asked. */
  devices: readonly string[] | undefined;
  stopsServing: boolean;
  waiterCodes?: readonly string[] | undefined;
}

/** The end of a request that lets somebody leave. */
export function leavingWith({ devices, stopsServing, waiterCodes = [] }: Leaving): string {
  const query = [
    devices && `devices=${devices.map(encodeURIComponent).join(',')}`,
    stopsServing && 'stops_serving=true',
    waiterCodes.length > 0 && `waiter_codes=${waiterCodes.map(encodeURIComponent).join(',')}`,
  ].filter(Boolean);
  return query.length > 0 ? `?${query.join('&')}` : '';
}
