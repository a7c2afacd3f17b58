import type { StationBoard } from '@meradin/wire/kitchen/kitchenStations';
import { useCallback, useEffect, useRef, useState } from 'react';
import { fetchStationBoard } from '../../api/kitchen/kitchenStations';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { useAttempt } from '../../kit/load/useAttempt';

/** The board as the server has it. Every write brings a new one. */
export function useStationBoard() {
  const [board, setBoard] = useState<StationBoard | null>(null);
  const [loadFailed, setLoadFailed] = useState(false);
  const { busy, problem, setError, attempt } = useAttempt();
  const isShown = useRef(true);

  const load = useCallback(() => {
    setLoadFailed(false);
    fetchStationBoard().then(
      (read) => isShown.current && setBoard(read),
      () => isShown.current && setLoadFailed(true),
    );
  }, []);
  useEffect(() => {
    isShown.current = true;
    load();
    return () => {
      isShown.current = false;
    };
  }, [load]);

  /** Null when the server refused it, and `error` says why. */
  async function save(write: () => Promise<StationBoard>): Promise<StationBoard | null> {
    let saved: StationBoard | null = null;
    await attempt(async () => {
      saved = await write();
      // Tickets go by what the items say.
      void refreshCatalogCache();
      if (isShown.current) setBoard(saved);
    });
    return saved;
  }
  return { board, loadFailed, load, busy, error: problem, save, clearError: () => setError(null) };
}
