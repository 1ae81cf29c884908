export { WarehouseForm as default } from '@/finance/warehouses/WarehouseForm'
