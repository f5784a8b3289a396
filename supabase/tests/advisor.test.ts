import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestBackend, type TestBackend } from '../../backend/testing/startTestBackend.ts'

let backend: TestBackend
beforeAll(async () => {
  backend = await startTestBackend()
})
afterAll(() => backend?.close())

/** What the hosted service's advisor looks for. Each query lists what breaks its rule. */
const rules: { rule: string; query: string; intended?: string[] }[] = [
  {
    rule: 'every table has row-level security',
    query: `select oid::regclass from pg_class
      where relkind in ('r', 'p') and relnamespace in ('public'::regnamespace, 'private'::regnamespace)
        and not relrowsecurity`,
  },
  {
    rule: 'one permissive policy answers for each role and operation',
    query: `select tablename || ' ' || command || ' ' || role
      from pg_policies, unnest(roles) role,
        unnest(case cmd when 'ALL' then '{SELECT,INSERT,UPDATE,DELETE}' else array[cmd] end) command
      where permissive = 'PERMISSIVE' group by schemaname, tablename, command, role having count(*) > 1`,
  },
  {
    rule: 'policies ask once for each query who the caller is, not for each row',
    query: `select tablename || ': ' || policyname from pg_policies
      where regexp_replace(concat(qual, ' ', with_check), 'SELECT (auth|private)[.](uid|jwt|role|is_admin|is_member)', '', 'g')
        ~ '(auth[.](uid|jwt|role)|private[.](is_admin|is_member))[(]'`,
  },
  {
    rule: 'every function has a fixed search path',
    query: `select oid::regprocedure from pg_proc
      where pronamespace in ('public'::regnamespace, 'private'::regnamespace)
        and not coalesce(array_to_string(proconfig, ' '), '') like '%search_path=%'`,
  },
  {
    rule: 'every foreign key has an index',
    query: `select conrelid::regclass || ' ' || conname from pg_constraint
      where contype = 'f' and connamespace in ('public'::regnamespace, 'private'::regnamespace)
        and not exists (
          select from pg_index
          where indrelid = conrelid and indpred is null and (indkey::smallint[])[0 : cardinality(conkey) - 1] = conkey
        )`,
  },
  {
    rule: 'no two indexes are the same',
    query: `select string_agg(indexrelid::regclass::text, ' = ') from pg_index join pg_class on pg_class.oid = indrelid
      where relnamespace = 'public'::regnamespace
      group by indrelid, indkey::text, indoption::text, indclass::text, indexprs::text, indpred::text
      having count(*) > 1`,
  },
  {
    rule: 'views read with the rights of the caller',
    query: `select relname from pg_class where relkind = 'v' and relnamespace = 'public'::regnamespace
      and not coalesce(array_to_string(reloptions, ' '), '') ~ 'security_invoker=(on|true)' order by relname`,
    intended: ['busy_days', 'listed_houses', 'public_admin_settings', 'public_user_profiles'],
  },
  {
    rule: 'nobody writes through a view, past the rights of its table',
    query: `select table_name || ' ' || grantee || ' ' || privilege_type
      from information_schema.role_table_grants join information_schema.views using (table_schema, table_name)
      where table_schema = 'public' and grantee in ('anon', 'authenticated') and privilege_type <> 'SELECT'`,
  },
  {
    rule: 'without signing in, people can read the public settings and call one function, and nothing else',
    query: `select relname from pg_class
      where relnamespace = 'public'::regnamespace and relkind in ('r', 'v')
        and has_table_privilege('anon', oid, 'select, insert, update, delete')
      union all
      select proname from pg_proc
      where pronamespace = 'public'::regnamespace and has_function_privilege('anon', oid, 'execute')`,
    intended: ['public_admin_settings', 'is_google_only_account'],
  },
  {
    rule: 'every text, list and record that people write has a maximum length',
    query: `select distinct relname || ' ' || attname
      from pg_class
        join pg_attribute on attrelid = pg_class.oid and attnum > 0 and not attisdropped
        left join pg_policies on schemaname = relnamespace::regnamespace::text and tablename = relname
      where relkind = 'r' and relnamespace in ('public'::regnamespace, 'private'::regnamespace)
        and attgenerated = '' and atttypid in ('text'::regtype, 'text[]'::regtype, 'jsonb'::regtype, 'json'::regtype)
        and (
          relnamespace = 'private'::regnamespace
          or cmd in ('INSERT', 'UPDATE')
            and coalesce(with_check, qual) <> '( SELECT private.is_admin() AS is_admin)'
        )
        and not exists (
          select from pg_constraint
          where conrelid = pg_class.oid and contype = 'c' and attnum = any (conkey)
            and pg_get_constraintdef(oid) ~ 'length|= ANY'
        )`,
  },
  {
    rule: 'nobody can filter deleted rows by more than the ids in them',
    query: `select relname || ' ' || attname
      from pg_publication_rel
        join pg_class on pg_class.oid = prrelid
        join pg_attribute on attrelid = prrelid and attnum > 0
        left join pg_index on indrelid = prrelid and indisreplident
      where (relreplident = 'f' or attnum = any (indkey)) and atttypid <> 'uuid'::regtype`,
  },
  {
    rule: 'no extension lies in the schema that apps reach',
    query: `select extname from pg_extension where extnamespace = 'public'::regnamespace`,
  },
]

test.each(rules)('$rule', async ({ query, intended = [] }) => {
  const { rows } = await backend.database.pg.query<unknown[]>(query, [], { rowMode: 'array' })
  expect(rows.flat().map(String)).toEqual(intended)
})
