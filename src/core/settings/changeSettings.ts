import type { BackendClient } from '../backend/BackendClient.ts'
import type { Row } from '../backend/row.ts'

/** Sets some columns of the settings; the others stay. Raises for users who are no admins. */
export async function changeSettings(client: BackendClient, values: Row): Promise<void> {
  const { data, error } = await client.from('admin_settings').update(values).eq('id', 1).select('id')
  if (error) throw error
  if (!data.length) throw new Error('The settings were not changed: only admins may')
}
