import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { setTableCleaning } from '../../api/tables/tables';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { bookingNote } from '../states/bookingNote';
import { pickerTablePickable } from '../states/pickerStatus';
import { tableNeedsCleaning } from '../states/tableStatus';
import type { BoardTable } from './useTablesBoard';

/** What can be done with a table besides ordering there. */
export function TableDetailOverlay(props: {
  place: BoardTable;
  onOrder: () => void;
  /** Who had booked is there. */
  onSeat: () => void;
  onMove: () => void;
  /** Missing where there is nothing to put together, and for people who may not. */
  onMerge?: () => void;
  /** Missing for people who may not change tables. */
  onEdit?: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { place, onOrder, onClose } = props;
  const { table, status, bills } = place;
  const isDirty = tableNeedsCleaning(table);
  const [isSaving, setSaving] = useState(false);
  const [failure, setFailure] = useState('');

  const flip = async () => {
    setSaving(true);
    setFailure('');
    try {
      await setTableCleaning(table.id, isDirty ? 'clean' : 'dirty');
      onClose();
    } catch (error) {
      setFailure(translateApiError(error, t, 'tables.saveError'));
      setSaving(false);
    }
  };
  const about = [
    status === 'booking' && bookingNote(table, Date.now(), locale),
    table.area?.trim(),
    table.seats && t('tables.seatsTpl', { n: table.seats }),
  ];
  return (
    <ModalSheet
      open
      title={t('sellCart.tableTpl', { code: table.code })}
      subtitle={about.filter(Boolean).join(' · ')}
      width={440}
      onClose={onClose}
    >
      <View style={styles.actions}>
        {status === 'dirty' ? (
          <>
            <PrimaryCta label={t('tables.markClean')} disabled={isSaving} onPress={() => void flip()} />
            <GhostButton onPress={onOrder}>{t('tables.startOrder')}</GhostButton>
          </>
        ) : (
          <>
            {status === 'booking' && (
              <>
                <PrimaryCta label={t('tables.bookedAreHere')} onPress={props.onSeat} />
                <GhostButton onPress={onOrder}>{t('tables.seatOthers')}</GhostButton>
              </>
            )}
            {status !== 'booking' && pickerTablePickable(status) && (
              <PrimaryCta
                label={t(bills.length > 0 ? 'tables.openBill' : 'tables.startOrder')}
                onPress={onOrder}
              />
            )}
            {bills.length > 0 && (
              <View style={styles.guests}>
                <GhostButton icon={I.Swap} onPress={props.onMove} style={styles.half}>
                  {t('moveTable.title')}
                </GhostButton>
                {props.onMerge && (
                  <GhostButton icon={I.Merge} onPress={props.onMerge} style={styles.half}>
                    {t('merge.title')}
                  </GhostButton>
                )}
              </View>
            )}
            <GhostButton disabled={isSaving} onPress={() => void flip()}>
              {t(isDirty ? 'tables.markClean' : 'tables.markDirty')}
            </GhostButton>
          </>
        )}
        {props.onEdit && <GhostButton onPress={props.onEdit}>{t('tables.edit')}</GhostButton>}
        {failure !== '' && (
          <Text role="alert" style={[styles.failure, { color: theme.tonesRose.fg }]}>
            {failure}
          </Text>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  actions: { gap: 12 },
  guests: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
  failure: { fontSize: 14, lineHeight: 20 },
});
