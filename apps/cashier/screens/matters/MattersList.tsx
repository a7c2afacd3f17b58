/*
 * Draws the open matters as rows, each with a title, an optional second line and its buttons, and
 * holds the two sheets that some buttons open. Texts come from useMatterTexts and buttons from
 * useMatterActions; the state here is only which matter waits for an owner and which sale is
 * shown. Matters reads the list itself, while MattersList is handed one together with its reload,
 * so a caller that has already read it doesn't read it twice.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type SaleRef, SaleSheet } from '../../reports/frame/BehindRow';
import { useMatterActions } from './useMatterActions';
import { type Matter, matterKey, useMatters } from './useMatters';
import { useMatterTexts } from './useMatterTexts';

/** For the door, where people stand who know the answers. Draws nothing where there is nothing. */
export function Matters({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const { matters, reload } = useMatters(outlet);
  // Empty also stands for not read yet, so the heading appears only together with the first rows.
  if (matters.length === 0) return null;
  return (
    <View>
      <Text role="heading" style={styles.heading}>
        {t('matters.title')}
      </Text>
      <MattersList outlet={outlet} matters={matters} reload={reload} />
    </View>
  );
}

/** What no till could decide, each with what can be done about it. */
export function MattersList(props: {
  outlet: Outlet;
  matters: readonly Matter[];
  reload: () => void;
  /** Somebody is led to another screen. */
  onLeave?: () => void;
}) {
  const { outlet, matters, reload } = props;
  const theme = useThemeOnly();
  // The matter whose owner is being looked for. It opens the search and is kept until a customer
  // is picked or the search closes, as giveTo needs both.
  const [unowned, setUnowned] = useState<Matter | null>(null);
  const [sale, showSale] = useState<SaleRef | null>(null);
  // The actions know nothing of the sheets: choosePerson and showSale just set the state here.
  const { actionsOf, giveTo } = useMatterActions(outlet, {
    reload,
    onLeave: props.onLeave ?? (() => {}),
    choosePerson: setUnowned,
    showSale,
  });
  const textsOf = useMatterTexts();
  return (
    <View style={styles.list}>
      {matters.map((matter) => {
        const { title, about } = textsOf(matter);
        return (
          <View key={matterKey(matter)} style={[styles.row, { borderColor: theme.rowRule }]}>
            <View style={styles.what}>
              <Text style={styles.text}>{title}</Text>
              {about !== '' && <SubText style={styles.about}>{about}</SubText>}
            </View>
            <View style={styles.buttons}>
              {actionsOf(matter).map(({ label, press }) => (
                <GhostButton key={label} onPress={press}>
                  {label}
                </GhostButton>
              ))}
            </View>
          </View>
        );
      })}
      <CustomerSearchSheet
        open={unowned !== null}
        onClose={() => setUnowned(null)}
        onPick={({ id }) => {
          // giveTo gets the matter as it was at this render; clearing the state then closes the
          // sheet without waiting for the write.
          if (unowned) giveTo(unowned, id);
          setUnowned(null);
        }}
      />
      <SaleSheet
        sale={sale}
        onClose={() => {
          // What was done to the sale in the sheet isn't reported here, so the list is read anew
          // whenever it closes.
          showSale(null);
          reload();
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: 4 },
  heading: { paddingTop: 16, paddingBottom: 4, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    flexWrap: 'wrap',
    gap: 12,
    borderTopWidth: 1,
    paddingVertical: 8,
  },
  what: { flexGrow: 1, flexBasis: 180, maxWidth: '100%', minWidth: 0 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  text: { fontSize: 14, lineHeight: 19, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
});
