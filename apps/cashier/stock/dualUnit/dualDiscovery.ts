import { getItemAsync, setItemAsync } from '../../api/storage/fastStorage';
import { DUAL_DISCOVERY_DISMISSED_KEY } from '../../api/storage/keys';

/** The items of which somebody has said that counting their pieces isn't worth it. */
export async function loadDismissedDiscovery(): Promise<ReadonlySet<string>> {
  try {
    const ids: unknown = JSON.parse((await getItemAsync(DUAL_DISCOVERY_DISMISSED_KEY)) ?? '[]');
    return new Set(Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : []);
  } catch {
    return new Set();
  }
}

export async function dismissDiscovery(itemId: string): Promise<void> {
  const ids = [...(await loadDismissedDiscovery()), itemId];
  try {
    await setItemAsync(DUAL_DISCOVERY_DISMISSED_KEY, JSON.stringify([...new Set(ids)]));
  } catch {
    // Then it is offered once more.
  }
}
