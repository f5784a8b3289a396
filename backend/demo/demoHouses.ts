import { rentedHouses } from './rentals.ts'
import { soldHouses, soldLands } from './sales.ts'

export const demoHouses = [...rentedHouses, ...soldHouses, ...soldLands]
