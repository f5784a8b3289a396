-- The map files that the app offers for use without a network, one a region. The administration page fills it.

create table public.map_tiles (
  id text primary key,
  wilaya text not null default '',
  "regionId" text not null default '',
  link text not null default '',
  size text not null default '--',
  version text not null default 'v1.0',
  active boolean not null default true,
  downloads int not null default 0,
  "updatedAt" text,
  country text not null default 'Algeria'
);

alter table public.map_tiles enable row level security;
grant select, insert, update, delete on public.map_tiles to authenticated;

create policy "everybody signed in reads the maps" on public.map_tiles for select to authenticated using (true);
create policy "admins add maps" on public.map_tiles for insert to authenticated
  with check ((select private.is_admin()));
create policy "admins change maps" on public.map_tiles for update to authenticated
  using ((select private.is_admin()));
create policy "admins remove maps" on public.map_tiles for delete to authenticated
  using ((select private.is_admin()));
