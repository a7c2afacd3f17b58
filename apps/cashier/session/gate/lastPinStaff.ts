import { getStringSync, setStringSync } from '../../api/storage/fastStorage';

const KEY = 'meradin.cashier.phone.lastPinStaff.v1';

/** Who came in with a PIN last, and is likely to come back. */
export function loadLastPinStaffId(): string | null {
  try {
    return getStringSync(KEY) || null;
  } catch {
    return null;
  }
}

export function saveLastPinStaffId(id: string): void {
  try {
    setStringSync(KEY, id);
  } catch {
    // Only a convenience.
  }
}
