import SnowflakeIcon from '~icons/ic/round-ac-unit'
import SeaIcon from '~icons/ic/round-beach-access'
import CheckIcon from '~icons/ic/round-check-circle-outline'
import ElevatorIcon from '~icons/ic/round-elevator'
import GardenIcon from '~icons/ic/round-grass'
import ParkingIcon from '~icons/ic/round-local-parking'
import GrillIcon from '~icons/ic/round-outdoor-grill'
import PoolIcon from '~icons/ic/round-pool'
import PlugIcon from '~icons/ic/round-power'
import SecurityIcon from '~icons/ic/round-security'
import WifiIcon from '~icons/ic/round-wifi'
import type { Icon } from '../../../app/Icon.ts'
import { newHouseAmenityIcons } from '../../../app/newHouseAmenityIcons.ts'

const icons: Readonly<Record<string, Icon>> = {
  ...newHouseAmenityIcons,
  'إطلالة بحرية': SeaIcon,
  حديقة: GardenIcon,
  'مولد كهرباء': PlugIcon,
  مصعد: ElevatorIcon,
  أمن: SecurityIcon,
  // Old listings name them in English.
  AC: SnowflakeIcon,
  WiFi: WifiIcon,
  Parking: ParkingIcon,
  'Sea View': SeaIcon,
  Pool: PoolIcon,
  BBQ: GrillIcon,
  Garden: GardenIcon,
  Generator: PlugIcon,
  Elevator: ElevatorIcon,
  Security: SecurityIcon,
}

export const amenityIcon = (amenity: string): Icon =>
  (Object.hasOwn(icons, amenity) ? icons[amenity] : undefined) ?? CheckIcon
