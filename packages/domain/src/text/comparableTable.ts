import { comparableName } from '../rental/setup/comparableName.ts';

const TABLE_WORD = /^(?:(?:meja|table)(?![a-z])|餐?桌号?)\s*(?=\S)/;

/** A table's name as people compare it: "4" and "Meja 4" read the same wherever tables are named. */
export const comparableTable = (code: string): string => comparableName(code).replace(TABLE_WORD, '');
