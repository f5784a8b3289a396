-- Tables whose changes the apps hear at once. Chats ask for news themselves.

-- Of `notifications` alone, without the announcements that belong to them.
alter publication supabase_realtime add table
  only public.notifications, public.support_chats, public.support_messages, public.notification_broadcasts,
  public.subscription_requests, public.payments, public.bookings, public.reports, public.map_tiles, public.stats;

-- Of a deleted row the live channel knows only its replica identity, by default the key. Whoever listens may filter by
-- all of it, whether he could read the row or not. So those whose rows the apps both filter and delete have what they
-- filter by, and never more.
create unique index bookings_heard on public.bookings (id, guest_id, owner_id);
alter table public.bookings replica identity using index bookings_heard;
create unique index support_messages_heard on public.support_messages (id, chat_id);
alter table public.support_messages replica identity using index support_messages_heard;
create unique index subscription_requests_heard on public.subscription_requests (id, user_id);
alter table public.subscription_requests replica identity using index subscription_requests_heard;
