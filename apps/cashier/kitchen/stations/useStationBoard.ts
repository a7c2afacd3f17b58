import type { StationBoard } from '@meradin/wire/kitchen/kitchenStations';
import { useCallback, useEffect, useRef, useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { fetchStationBoard } from '../../api/kitchen/kitchenStations';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { useT } from '../../i18n/I18nProvider';

/** The board as the server has it. Every write brings a new one. */
export function useStationBoard() {
  const t = useT();
  const [board, setBoard] = useState<StationBoard | null>(null);
  const [loadFailed, setLoadFailed] = useState(false);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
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
  async function save(write: Promise<StationBoard>): Promise<StationBoard | null> {
    setBusy(true);
    setError(null);
    try {
      const saved = await write;
      // Tickets go by what the items say.
      void refreshCatalogCache();
      if (isShown.current) setBoard(saved);
      return saved;
    } catch (failure) {
      if (isShown.current) setError(translateApiError(failure, t));
      return null;
    } finally {
      if (isShown.current) setBusy(false);
    }
  }
  return { board, loadFailed, load, busy, error, save, clearError: () => setError(null) };
}
