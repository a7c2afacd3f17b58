/*
 * Loads which daily summaries the signed-in person gets and offers a switch for each. The server's
 * answer is the measure: it decides which switches exist, and it replaces the local state after
 * each change.
 */
import type { OwnSalesSummary } from '@meradin/wire/reports/salesSummary';
import { useCallback, useEffect, useState } from 'react';
import { changeOwnSummary, fetchOwnSummary } from '../../api/reports/salesSummary';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useRetryWhenBack } from '../../kit/load/useRetryWhenBack';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { trackSave } from '../../kit/settings/saveStatus';
import { ToggleRow } from '../../kit/settings/ToggleRow';

const WAYS = [
  { way: 'daily_whatsapp', icon: I.Phone },
  { way: 'daily_email', icon: I.Mail },
] as const;

/** How an owner who is away hears of each day; nobody else has this card. */
export function SummaryCard() {
  const t = useT();
  const locale = useLocale();
  const [ways, setWays] = useState<OwnSalesSummary>();
  const [failed, setFailed] = useState(false);
  // A failure sets the flag that useRetryWhenBack watches, and a later success takes it back. The
  // body is in braces so that no promise is returned, since the effect below would take it for a
  // cleanup.
  const load = useCallback(() => {
    fetchOwnSummary().then(
      (own) => {
        setWays(own);
        setFailed(false);
      },
      () => setFailed(true),
    );
  }, []);
  useEffect(load, [load]);
  useRetryWhenBack(failed, load);
  // The switch moves at once, before the server has answered. Only the changed part is sent,
  // together with the current locale; if that fails, loading again brings back what the server
  // holds.
  const change = (part: OwnSalesSummary) => {
    setWays({ ...ways, ...part });
    trackSave(changeOwnSummary({ ...part, locale })).then(setWays, load);
  };
  // A way set to false is shown switched off, one that is undefined not at all. Before the first
  // answer this holds for both, so there is no card yet.
  const shown = WAYS.filter(({ way }) => ways?.[way] !== undefined);
  if (shown.length === 0) return null;
  return (
    <SettingsCard icon={I.Chart} title={t('account.summary')} desc={t('account.summaryDesc')}>
      {shown.map(({ way, icon }, at) => (
        <ToggleRow
          key={way}
          icon={icon}
          label={t(`account.summary.${way}`)}
          value={ways?.[way] ?? false}
          last={at === shown.length - 1}
          onChange={(isOn) => change({ [way]: isOn })}
        />
      ))}
    </SettingsCard>
  );
}
