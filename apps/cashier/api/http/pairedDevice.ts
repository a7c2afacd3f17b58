/** The id under which the server knows this device, for whoever must tell its records from those of other tills. */
let pairedDeviceId: string | null = null;

export const getPairedDeviceId = () => pairedDeviceId;
export function setPairedDeviceId(id: string | null): void {
  pairedDeviceId = id;
}

export function bodyDeviceId(body: string): string | null {
  try {
    const id = JSON.parse(body)?.device_id;
    return typeof id === 'string' && id ? id : null;
  } catch {
    return null;
  }
}

/** A write made under an earlier pairing may be refused for the device it names, which says nothing about this one. */
export function refusedAnotherDevice(body: string): boolean {
  const named = bodyDeviceId(body);
  return pairedDeviceId !== null && named !== null && named !== pairedDeviceId;
}
