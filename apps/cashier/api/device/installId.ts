import { secureUuidV4 } from '../../platform/random';
import { secureStore } from '../../platform/storage/secureStore';
import { INSTALL_ID_KEY } from '../storage/keys';

let made: Promise<string> | null = null;

/** By which the server knows this installation again, whoever signs in on it. */
export function installId(): Promise<string> {
  made ??= loadOrMake().catch((error) => {
    made = null;
    throw error;
  });
  return made;
}

async function loadOrMake(): Promise<string> {
  const stored = await secureStore.get(INSTALL_ID_KEY);
  if (stored) return stored;
  const id = secureUuidV4();
  await secureStore.set(INSTALL_ID_KEY, id);
  return id;
}
