/*
 * Puts gaps of 16 between a body's children and 4 above them.
 */
import { StyleSheet } from 'react-native';

export const stepStyles = StyleSheet.create({ body: { gap: 16, paddingTop: 4 } });
