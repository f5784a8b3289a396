import type { Caller, Database } from '../Database.ts'

export interface Column {
  name: string
  /** As it stands in a query. */
  sqlName: string
  type: string
  /** The type without a length, which would cut values short. */
  baseType: string
  isKey: boolean
  readers: Caller['role'][]
}

export interface PublishedTable {
  id: number
  schema: string
  name: string
  /** As it stands in a query. */
  sqlName: string
  columns: Column[]
}

/**
 * The tables of the publication, each with the trigger that captures its changes. One without a primary key is left
 * out: nobody could tell who may read its rows.
 */
export async function publishTables({ pg }: Database): Promise<PublishedTable[]> {
  await pg.exec(`do $$
    declare published record;
    begin
      for published in
        select format('%I.%I', schemaname, tablename) as name from pg_publication_tables
        where pubname = 'supabase_realtime' and not exists (
          select from pg_trigger
          where tgname = 'realtime_capture' and tgrelid = format('%I.%I', schemaname, tablename)::regclass)
      loop
        execute 'create trigger realtime_capture after insert or update or delete on ' || published.name
          || ' for each row execute function realtime.capture()';
      end loop;
    end $$`)

  const { rows } = await pg.query<PublishedTable>(`
    select relation.oid::int as id, schemaname as schema, tablename as name, format('%I.%I', schemaname, tablename) as "sqlName",
      jsonb_agg(jsonb_build_object(
        'name', attname,
        'sqlName', quote_ident(attname),
        'type', format_type(atttypid, atttypmod),
        'baseType', atttypid::regtype,
        'isKey', attnum = any(indkey),
        'readers', array(
          select role from unnest(array['anon', 'authenticated', 'service_role']) as role
          where has_column_privilege(role, relation.oid, attnum, 'select'))
      ) order by attnum) as columns
    from pg_publication_tables
    join pg_class as relation on relation.oid = format('%I.%I', schemaname, tablename)::regclass
    join pg_index on indrelid = relation.oid and indisprimary
    join pg_attribute on attrelid = relation.oid and attnum > 0 and not attisdropped
    where pubname = 'supabase_realtime'
    group by relation.oid, schemaname, tablename`)
  return rows
}
