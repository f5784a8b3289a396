/** "buildingPermit" as the database writes it: "building_permit". */
export const snakeCase = (name: string): string => name.replace(/[A-Z]+/g, '_$&').toLowerCase()
