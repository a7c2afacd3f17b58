/** The end of a request that lets somebody leave: the devices that go with them, where anybody was asked. */
export const leavingWith = (devices: readonly string[] | undefined): string =>
  devices ? `?devices=${devices.map(encodeURIComponent).join(',')}` : '';
