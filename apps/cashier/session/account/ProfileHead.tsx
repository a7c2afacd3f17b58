/*
 * Draws the head of the profile: initials in a circle, the name, role and place, and how long the
 * shift has been open. The caller passes in the person; only the time, the language and the theme
 * are read here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { initials } from '../../kit/text/initials';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { profileShiftSince } from './profileShiftSince';

export interface ProfilePerson {
  name: string;
  role: string;
  /** Where the person works. */
  place: string;
  /**
   * Without a usable start, the line about the shift is left out.
   */
  shiftOpenedAt?: string | null;
}

/** Who works here, where, and since when. */
export function ProfileHead({ name, role, place, shiftOpenedAt }: ProfilePerson) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // clockNow is handed over uncalled, so React calls it once on mounting. The duration stays as it
  // was then and is worked out anew when the head is mounted again.
  const [now] = useState(clockNow);
  // With h at 0 the text comes from the template for minutes alone, from h at 1 on from the one
  // with hours; both are filled from this object.
  const since = profileShiftSince(shiftOpenedAt, now, locale);
  const detail = [styles.detail, { color: theme.textMuted }];
  return (
    <View style={styles.who}>
      <View style={[styles.face, { backgroundColor: theme.brandTint }]}>
        <Text style={[styles.initials, { color: theme.brandText }]}>{initials(name) || '?'}</Text>
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <Text numberOfLines={2} style={detail}>
          {[role, place].filter(Boolean).join(' · ')}
        </Text>
        {since && (
          <Text style={detail}>
            {t(since.h > 0 ? 'userMenu.shiftSinceTpl' : 'userMenu.shiftSinceMinTpl', since)}
          </Text>
        )}
      </View>
    </View>
  );
}

/**
 * The radius of 22 is half of 44, which makes the face round. The minWidth of 0 lets a long name
 * be cut off instead of widening the row.
 */
const styles = StyleSheet.create({
  who: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  face: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  initials: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  detail: { fontSize: 13, lineHeight: 18 },
});
