import SnowflakeIcon from '~icons/ic/round-ac-unit'
import GarageIcon from '~icons/ic/round-garage'
import HotTubIcon from '~icons/ic/round-hot-tub'
import FireIcon from '~icons/ic/round-local-fire-department'
import ParkingIcon from '~icons/ic/round-local-parking'
import GrillIcon from '~icons/ic/round-outdoor-grill'
import PoolIcon from '~icons/ic/round-pool'
import KitchenIcon from '~icons/ic/round-soup-kitchen'
import ThermostatIcon from '~icons/ic/round-thermostat'
import WifiIcon from '~icons/ic/round-wifi'
import FanIcon from '~icons/ic/round-wind-power'
import type { newHouseAmenities } from '../core/houses/amenities.ts'
import type { Icon } from './Icon.ts'

export const newHouseAmenityIcons: Readonly<Record<(typeof newHouseAmenities)[number], Icon>> = {
  تكييف: SnowflakeIcon,
  تدفئة: ThermostatIcon,
  مراوح: FanIcon,
  'أواني مطبخ': KitchenIcon,
  موقد: FireIcon,
  'ماء ساخن': HotTubIcon,
  مسبح: PoolIcon,
  'موقف سيارات': ParkingIcon,
  جراج: GarageIcon,
  'واي فاي': WifiIcon,
  شواء: GrillIcon,
}
