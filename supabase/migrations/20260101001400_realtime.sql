-- Tables whose changes the apps hear at once. Chats ask for news themselves.

alter publication supabase_realtime add table
  public.notifications, public.support_chats, public.support_messages, public.notification_broadcasts,
  public.subscription_requests, public.payments, public.bookings, public.reports, public.map_tiles;

-- A listener's filter also looks at a row that was deleted, and by default knows no more of it than its key: he would
-- keep it on his screen. He himself is told the key alone.
alter table public.notifications replica identity full;
alter table public.support_chats replica identity full;
alter table public.support_messages replica identity full;
alter table public.notification_broadcasts replica identity full;
alter table public.subscription_requests replica identity full;
alter table public.payments replica identity full;
alter table public.bookings replica identity full;
alter table public.reports replica identity full;
alter table public.map_tiles replica identity full;
