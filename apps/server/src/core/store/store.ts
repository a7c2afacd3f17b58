import {
  constants,
  DatabaseSync,
  type DatabaseSyncInstance,
  type StatementSyncInstance,
} from '@photostructure/sqlite';
import { boundQuery, queryMay } from './boundQuery.ts';
import { keepCopy } from './keepCopy.ts';
import { migrate, versionOf } from './migrate.ts';
import { conditionOf, Rows, type Start, type Where, type Written } from './rows.ts';
import { SyncedLog } from './syncedLog.ts';
import { allTables, type Table } from './table.ts';

/** Of a till that was away for longer, the cursor counts for nothing. */
const MOST_STARTS = 100;

/** Reads and writes one business's rows; no other business can be reached through it. */
export type Db = Rows<'business'>;

/** The data file. Resources get a `Db` of the caller's business; only open routes see the store itself. */
export class Store {
  /** Tables that belong to no business. */
  readonly server: Rows<'server'>;
  private readonly sql: DatabaseSyncInstance;
  private readonly statements = new Map<string, StatementSyncInstance>();
  private readonly changes = new Map<string, number>();
  private checkingQuery = false;
  /** Missing where SQLite waits for the disk itself, and where there is none. */
  private log: SyncedLog | undefined;
  private readonly hearers: { tables: Set<string>; hear: (rows: Written[]) => void; rows: Written[] }[] = [];
  /** The openings of the file that it remembers; the last one is that of the program that writes now. */
  readonly starts: Start[];

  /** `:memory:` gives a store that is gone with the process. */
  constructor(
    file: string,
    private readonly only: { isReader?: boolean } = {},
  ) {
    const { isReader = false } = only;
    this.sql = new DatabaseSync(file, { timeout: 5000, readOnly: isReader });
    try {
      // Whoever only reads leaves the file to the program that it belongs to.
      if (!isReader) this.prepareFile(file);
      this.starts = this.readStarts();
      this.guardQueries();
    } catch (error) {
      this.sql.close();
      throw error;
    }
    this.server = new Rows(this, null);
  }

  private prepareFile(file: string): void {
    // FULL, because a sale that was answered must survive a power cut: the till forgets it then. What an earlier log
    // holds may never have reached the disk, if that has reported an error. In the data file, it is written anew.
    this.sql.exec(
      'PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA wal_checkpoint; PRAGMA cache_size = -65536',
    );
    migrate(this.sql, allTables(), () => keepCopy(this.sql, file));
    const starts = [...this.readStarts(), { at: new Date().toISOString(), version: versionOf(allTables()) }];
    this.sql
      .prepare("INSERT OR REPLACE INTO core_schema VALUES ('starts', ?)")
      .run(JSON.stringify(starts.slice(-MOST_STARTS)));
    this.measureTables();
    this.waitAside();
  }

  /** From here on, `onDisk` waits for the disk in SQLite's place. */
  private waitAside(): void {
    const { mode, file } = this.sql
      .prepare('SELECT journal_mode AS mode, file FROM pragma_journal_mode, pragma_database_list')
      .get();
    // Nobody has seen yet that Windows brings to the disk what was written through another handle.
    if (mode !== 'wal' || process.platform === 'win32') return;
    this.log = new SyncedLog(`${file}-wal`, () => this.written);
    this.sql.exec('PRAGMA synchronous = NORMAL');
  }

  /** How many rows were written since the start, also by what was undone. */
  get written(): number {
    return this.statement('SELECT total_changes()').get()[0];
  }

  /**
   * Ends when all that was written before survives a power cut; undefined when nothing has to be waited for. Before that,
   * nobody outside may hear of it.
   */
  onDisk(): Promise<void> | undefined {
    return this.log?.wait();
  }

  /**
   * Tells SQLite how big the tables are by now, without which it reads those of a large shop in the wrong order. Other
   * programs at the file hear of it when they open it.
   */
  measureTables(): void {
    this.sql.exec('PRAGMA analysis_limit = 1000; ANALYZE');
  }

  private readStarts(): Start[] {
    const row = this.sql.prepare("SELECT value FROM core_schema WHERE name = 'starts'").get();
    return row ? JSON.parse(row.value) : [];
  }

  private guardQueries(): void {
    this.sql.setAuthorizer((...asked) =>
      !this.checkingQuery || queryMay(...asked) ? constants.SQLITE_OK : constants.SQLITE_DENY,
    );
  }

  business(tenantId: string): Db {
    return new Rows(this, tenantId);
  }

  /** The businesses that have a row with these fields: for finding a business by a token, a code or an account. */
  locate<Row>(table: Table<Row, 'business'>, where: Where<Row>): string[] {
    const { text, values } = conditionOf(table, where);
    const found = this.statement(`SELECT DISTINCT tenant_id FROM "${table.name}" WHERE ${text}`).all(
      ...values,
    );
    return found.map(([tenantId]) => tenantId);
  }

  /**
   * All or nothing. `work` can't wait for anything: other requests would land in the same transaction. One that mostly
   * reads holds up no other program at the file until it writes.
   */
  transaction<Result>(work: () => Result, { mostlyReads = false } = {}): Result {
    if (this.isInTransaction) return work();
    this.statement(mostlyReads ? 'BEGIN' : 'BEGIN IMMEDIATE').run();
    try {
      const result = work();
      this.statement('COMMIT').run();
      this.tellHearers();
      return result;
    } catch (error) {
      if (this.isInTransaction) this.statement('ROLLBACK').run();
      for (const hearer of this.hearers) hearer.rows = [];
      throw error;
    }
  }

  get isInTransaction(): boolean {
    return this.sql.isTransaction;
  }

  /** Rows come as arrays, which is twice as fast as objects. */
  statement(text: string): StatementSyncInstance {
    return this.kept(text, () => {
      const statement = this.sql.prepare(text);
      statement.setReturnArrays(true);
      return statement;
    });
  }

  /** A query written by a resource, whose rows come as objects. */
  query(text: string): StatementSyncInstance {
    return this.kept(`query ${text}`, () => {
      this.checkingQuery = true;
      try {
        return this.sql.prepare(boundQuery(text));
      } finally {
        this.checkingQuery = false;
      }
    });
  }

  noteChange(table: string, written?: Written): void {
    this.changes.set(table, (this.changes.get(table) ?? 0) + 1);
    if (!written) return;
    for (const { tables, rows } of this.hearers) if (tables.has(table)) rows.push(written);
    if (!this.isInTransaction) this.tellHearers();
  }

  /** What a request has written to these tables is told in one go once it is safe. `hear` must not throw. */
  hear(tables: readonly Table[], hear: (rows: Written[]) => void): void {
    this.hearers.push({ tables: new Set(tables.map(({ name }) => name)), hear, rows: [] });
  }

  private tellHearers(): void {
    for (const hearer of this.hearers) {
      const { rows } = hearer;
      hearer.rows = [];
      if (rows.length > 0) hearer.hear(rows);
    }
  }

  /** How often a row of these tables was written since the start: the same number means that nothing has changed. */
  changesOf(tables: readonly Table[]): number {
    return tables.reduce((sum, { name }) => sum + (this.changes.get(name) ?? 0), 0);
  }

  close(): void {
    this.log?.close();
    // So that whoever copies the data file has everything.
    if (!this.only.isReader) this.sql.exec('PRAGMA wal_checkpoint(TRUNCATE)');
    this.sql.close();
  }

  private kept(key: string, prepare: () => StatementSyncInstance): StatementSyncInstance {
    const kept = this.statements.get(key);
    if (kept) return kept;
    const statement = prepare();
    this.statements.set(key, statement);
    return statement;
  }
}
