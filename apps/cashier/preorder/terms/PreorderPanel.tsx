/*
 * Shows an outlet's preorder terms as three cards of rules and saves them as they are changed.
 * What the outlet has not chosen is filled in from the usual terms, both after fetching and after
 * each change. A change passes through `moneyChange` first, which may add a second field, and the
 * answer of the server then becomes the terms from which the cards are drawn again.
 */
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { getTitipanSettings, patchTitipanSettings } from '../../api/titipan/titipanSettings';
import { I } from '../../kit/icons/I';
import type { Rule } from '../../kit/settings/RuleRows';
import { RulesPanel } from '../../kit/settings/RulesPanel';
import { ServerSettings } from '../../session/permissions/ServerSettings';
import { depositRules, feeRules, moneyChange } from './moneyRules';
import { USUAL_TERMS } from './preorderTerms';

/**
 * RulesPanel works with a version, but these settings have none: it is set to 0 on the way in and
 * taken out again before a change is sent.
 */
type Terms = TitipanSettings & { version: number };

/** Nobody's change is in the way of another's: each field is kept by itself. */
const withUsual = (settings: TitipanSettings): Terms => ({ ...USUAL_TERMS, ...settings, version: 0 });
const YEAR = 365;
type Field = keyof typeof USUAL_TERMS;
/** What customers agree to when they order something. Orders of before keep the terms of their day. */
export const PreorderPanel = () => (
  <ServerSettings needs="settings.outlet.manage">
    <RulesPanel<Terms, Field>
      prefix="preorderTerms"
      fetch={async (outletId) => withUsual(await getTitipanSettings(outletId))}
      patch={async (outletId, { expected_version: _none, version: _same, ...change }) =>
        withUsual(await patchTitipanSettings(outletId, change))
      }
      changeOf={moneyChange}
      cards={(terms) => {
        // The number of days only matters while deposits can be forfeited, so its row comes and
        // goes with the toggle above it.
        const term: Rule<Field>[] = terms.dp_forfeit_enabled
          ? [{ field: 'dp_forfeit_days', type: 'count', max: YEAR, unit: 'preorderTerms.days' }]
          : [];
        return [
          {
            icon: I.Calendar,
            title: 'order',
            rules: [
              { field: 'default_lead_days', type: 'count', max: YEAR, unit: 'preorderTerms.days' },
              { field: 'nota_prefix', type: 'text', hasDesc: true },
            ],
          },
          {
            icon: I.Wallet,
            title: 'deposit',
            rules: depositRules(terms),
          },
          {
            icon: I.Ban,
            title: 'ending',
            rules: [
              ...feeRules(terms),
              { field: 'dp_forfeit_enabled', type: 'toggle', hasDesc: true },
              ...term,
            ],
          },
        ];
      }}
    />
  </ServerSettings>
);
