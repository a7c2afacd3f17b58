import { pickName } from '@meradin/domain/catalog/localizedName';
import type { PaketContent, PaketTerms } from '@meradin/wire/packs/paketTerms';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { langToLocale } from '../../../i18n/lang';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { FormPart } from '../../../kit/form/FormPart';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { useCatalog } from '../../useCatalog';
import { changeDraft } from '../editorStore';
import { useDraft } from '../useDraft';
import { CountRow } from './CountRow';

const USUAL_SESSIONS = 10;

/** Which services a package pays ahead, how often, and for how long. */
export function PaketPart() {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const { knownItemsById } = useCatalog();
  const { paket } = useDraft();
  if (!paket) return null;
  const change = (part: Partial<PaketTerms>) => changeDraft({ paket: { ...paket, ...part } });
  const setSessions = (content: PaketContent, sessions: number) =>
    change({
      contents: paket.contents.flatMap((each) =>
        each !== content ? each : sessions > 0 ? { ...each, sessions } : [],
      ),
    });
  const nameOf = (id: string) => {
    const item = knownItemsById.get(id);
    return item ? pickName(item, locale) : '';
  };
  const others = [...knownItemsById.values()].filter(
    ({ id, kind }) => kind === 'service' && !paket.contents.some(({ item_id }) => item_id === id),
  );
  return (
    <>
      <FormPart label={t('ahead.contents')} hint={t('ahead.contentsHint')}>
        {paket.contents.map((content) => (
          <CountRow
            key={`${content.item_id} ${content.variant_id ?? ''}`}
            label={nameOf(content.item_id)}
            count={content.sessions}
            max={500}
            onChange={(sessions) => setSessions(content, sessions)}
          />
        ))}
        <View style={styles.chips}>
          {others.map(({ id }) => (
            <SelectChip
              key={id}
              label={nameOf(id)}
              selected={false}
              onPress={() =>
                change({ contents: [...paket.contents, { item_id: id, sessions: USUAL_SESSIONS }] })
              }
            />
          ))}
        </View>
      </FormPart>
      <CountRow
        label={t('ahead.months')}
        hint={t('ahead.monthsHint')}
        count={paket.valid_months ?? 0}
        max={60}
        onChange={(months) => change({ valid_months: months || null })}
      />
      <ToggleRow
        label={t('ahead.transfer')}
        value={paket.rules.transfer !== 'none'}
        onChange={(may) => change({ rules: { ...paket.rules, transfer: may ? 'manager_pin' : 'none' } })}
      />
      <ToggleRow
        label={t('ahead.refund')}
        value={paket.rules.refund !== 'none'}
        onChange={(may) => change({ rules: { ...paket.rules, refund: may ? 'remaining' : 'none' } })}
      />
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
