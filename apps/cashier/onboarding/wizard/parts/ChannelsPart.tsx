/*
 * Lets the owner tick eating in and taking away, and set the number of tables while eating in is
 * ticked. Both choices are handed up whole and shown again from the props; only whether the number
 * pad is open is kept here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useT } from '../../../i18n/I18nProvider';
import { I, type IconComponent } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { PadEntrySheet } from '../../../kit/pad/PadEntrySheet';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import type { SetupAnswers } from '../answers';

type Channels = NonNullable<SetupAnswers['channels']>;
type Tables = NonNullable<SetupAnswers['tables']>;

/**
 * Given to the pad as its limit and applied again on submit, so a larger number can't become an
 * answer.
 */
const MOST_TABLES = 200;

/** Where guests eat, and at how many tables. */
export function ChannelsPart(props: {
  channels: Channels;
  /** How many there are to begin with. */
  tableCount: number;
  /**
   * Gets both channels at once, the tapped one flipped. Nothing here stops both from being
   * unticked.
   */
  onChannels: (channels: Channels) => void;
  /**
   * Gets only the ids made for this count; the caller appends the earlier ones.
   */
  onTables: (tables: Tables) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { channels, tableCount } = props;
  const [counts, setCounts] = useState(false);
  const card = (name: keyof Channels, Icon: IconComponent) => (
    <Press
      role="checkbox"
      checked={channels[name]}
      label={t(`setup.channels.${name}`)}
      onPress={() => props.onChannels({ ...channels, [name]: !channels[name] })}
      style={[
        styles.card,
        { borderColor: theme.chipBorder },
        channels[name] && { borderColor: theme.text, backgroundColor: theme.chip },
      ]}
    >
      <Icon size={20} color={theme.text} />
      <Text style={styles.name}>{t(`setup.channels.${name}`)}</Text>
      {channels[name] && <I.Check size={18} color={theme.text} />}
    </Press>
  );
  // Zero tables is falsy, so the row shows the text for none and the pad opens empty instead of
  // with a 0.
  return (
    <View style={styles.part}>
      <View style={styles.cards}>
        {card('dinein', I.Table)}
        {card('takeaway', I.Bag)}
      </View>
      {channels.dinein && (
        <SettingsRow label={t('setup.tables')} onPress={() => setCounts(true)} controlEnd last>
          <Text style={styles.count}>{tableCount || t('setup.tablesNone')}</Text>
          <I.Chevron size={18} color={theme.textMuted} />
        </SettingsRow>
      )}
      <PadEntrySheet
        open={counts}
        mode="count"
        max={MOST_TABLES}
        title={t('setup.tables')}
        initial={String(tableCount || '')}
        replaceOnType
        primaryLabel={t('pad.next')}
        onClose={() => setCounts(false)}
        onSubmit={(text) => {
          // Nothing typed keeps what there was.
          const count = Math.min(MOST_TABLES, Number.parseInt(text, 10) || tableCount);
          // One id per table: 12 typed gives 12 new ids, 300 gives 200. An empty entry or a 0
          // falls back to the earlier count, and if that is 0 as well, no answer is made.
          if (count) props.onTables({ count, ids: Array.from({ length: count }, newClientEventId) });
          // Closes in either case, also when there was nothing to answer.
          setCounts(false);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 4 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  card: {
    flexGrow: 1,
    flexBasis: 140,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 2,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  count: { fontSize: 17, lineHeight: 22, fontWeight: '700' },
});
