/*
 * Keeps a copy of one outlet's settings and blocked phones for the settings view. `load` fills it
 * on mount and whenever the outlet or language changes, and a view can call it again after a
 * failure. `change` and `unblock` both go through `save`, which alters the copy before the server
 * has answered.
 */
import type { SiteOrderSettings, SiteSettingsAnswer } from '@meradin/wire/guests/siteRequests';
import { useCallback, useEffect, useState } from 'react';
import { changeSiteSettings, fetchSiteSettings, unblockSitePhone } from '../../api/guests/siteRequests';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { trackSave } from '../../kit/settings/saveStatus';
import { useToast } from '../../kit/toast/useToast';

/** How an outlet answers those who order or ask on its page. */
export function useSiteSettings(outletId: string) {
  const t = useT();
  const toast = useToast();
  const [answer, setAnswer] = useState<SiteSettingsAnswer | null>(null);
  const [failure, setFailure] = useState('');
  const load = useCallback(() => {
    setFailure('');
    fetchSiteSettings(outletId)
      .then(setAnswer)
      .catch((error) => setFailure(translateApiError(error, t)));
  }, [outletId, t]);
  useEffect(load, [load]);

  /** Shows the wish at once, and what holds when it was refused: other changes may have been taken meanwhile. */
  const save = async (next: (before: SiteSettingsAnswer) => SiteSettingsAnswer, write: Promise<void>) => {
    // The write is already running here, as the caller started it to pass its promise. Before the
    // first load `answer` is null and stays null.
    setAnswer(answer && next(answer));
    try {
      await trackSave(write);
    } catch (error) {
      // Rereading keeps what other writes have changed since. If that fails too, the copy from
      // before this change returns, and the toast follows in both cases.
      await fetchSiteSettings(outletId).then(setAnswer, () => setAnswer(answer));
      toast.show(translateApiError(error, t), { tone: 'danger', wrap: true });
    }
  };
  return {
    answer,
    failure,
    load,
    change: (part: Partial<SiteOrderSettings>) =>
      void save(
        (before) => ({ ...before, settings: { ...before.settings, ...part } }),
        changeSiteSettings(outletId, part),
      ),
    unblock: (phone: string) =>
      void save(
        (before) => ({ ...before, blocked: before.blocked.filter((each) => each.phone !== phone) }),
        unblockSitePhone(phone),
      ),
  };
}
