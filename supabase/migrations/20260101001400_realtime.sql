-- Tables whose changes the apps hear at once. Chats ask for news themselves.

alter publication supabase_realtime add table
  public.notifications, public.support_chats, public.support_messages, public.notification_broadcasts,
  public.subscription_requests, public.payments, public.bookings, public.reports, public.map_tiles;
